import { parseServerDate, parseServerDateTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { ZunousDeliveryOptionModel } from './ZunousDeliveryOptionModel'

export type FreightDetailModel = ReturnType<typeof FreightDetailModel.fromJson>

/** The ways to deliver some units of a product to a postal code, with prices and dates. */
export const FreightDetailModel = {
  fromJson(json: unknown, quantity: number) {
    const { integer, amount, text, code, flag, list, object } = read(json)
    const earliestDay = parseServerDate(text('minDeliveryDate'))
    const latestDay = parseServerDate(text('maxDeliveryDate'))
    return {
      freightValue: amount('freight'),
      exibitionDate: code('exibitionDate'),
      /** Working days until the delivery. */
      time: integer('time', null),
      shippingMessage: earliestDay && latestDay && new ShippingMessage(earliestDay, latestDay, 'simulaProduct'),
      zipCode: object('address', address => read(address).code('cep')) ?? '',
      quantity,
      /** True if the product's free delivery doesn't apply to this address. The page then offers to explain why. */
      exceptionFreeShipping: flag('exceptionFreeShipping'),
      address: object('address', formatAddress) ?? '',
      /**
       * The time of the service's answer. From it, the page counts down to the last moment for ordering today's express delivery.
       * The service always sends São Paulo's time, but may name another time zone. So `slice` cuts off the zone.
       */
      actualDateTime: parseServerDateTime(text('actualDate').slice(0, 19)) ?? new Date(shopNow()),
      zunousDeliveryOption: object('zunousDeliveryOption', ZunousDeliveryOptionModel.fromJson),
      establishmentsPickup: list('establishmentsPickup', EstablishmentsPickupModel.fromJson),
    }
  },
}

/** Returns an address such as "Rua A - Campinas/SP", or a shorter one if the service leaves out a part. */
function formatAddress(json: unknown) {
  const { text } = read(json)
  const cityAndState = [text('localidade'), text('uf')].filter(Boolean).join('/')
  return [text('logradouro'), cityAndState].filter(Boolean).join(' - ')
}
