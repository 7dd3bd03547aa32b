import { hhmmToDateTime, parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'

/** The express delivery that the service offers with a freight. */
export const ZunousDeliveryOptionModel = {
  fromJson(json: unknown) {
    const { decimal, text, integer } = read(json)
    const day = parseServerDate(text('maxDeliveryDate')) ?? new Date(shopNow())
    return {
      /** 0 is free. */
      calculatedShippingValue: decimal('calculatedShippingValue'),
      /** What is paid until then still goes out today. */
      cutoffTimeDateTime: hhmmToDateTime(text('cutoffTime')),
      shippingMessage: new ShippingMessage(day, day, 'zuno'),
      /** Working days. */
      time: integer('time', null),
    }
  },
}
