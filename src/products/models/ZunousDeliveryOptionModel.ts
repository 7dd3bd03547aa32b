import { hhmmToDateTime, parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'

/** The express delivery, which the service offers for some products and postal codes. */
export const ZunousDeliveryOptionModel = {
  fromJson(json: unknown) {
    const { decimal, text, integer } = read(json)
    const day = parseServerDate(text('maxDeliveryDate')) ?? new Date(shopNow()) // without a date, the page says "ainda hoje"
    return {
      calculatedShippingValue: decimal('calculatedShippingValue'),
      /** Orders that are paid before this time still leave today. */
      cutoffTimeDateTime: hhmmToDateTime(text('cutoffTime')),
      // an express delivery arrives on one fixed day, which is both the earliest and the latest one
      shippingMessage: new ShippingMessage(day, day, 'zuno'),
      /** Working days until the delivery. */
      time: integer('time', null),
    }
  },
}
