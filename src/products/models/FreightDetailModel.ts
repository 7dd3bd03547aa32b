import { parseServerDate, parseServerTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { ZunousDeliveryOptionModel } from './ZunousDeliveryOptionModel'

export type FreightDetailModel = ReturnType<typeof FreightDetailModel.fromJson>

/** How one product, in one quantity, gets to a postal code. */
export const FreightDetailModel = {
  fromJson(json: unknown, quantity: number) {
    const { integer, amount, text, code, flag, list, object } = read(json)
    const earliest = parseServerDate(text('minDeliveryDate'))
    const latest = parseServerDate(text('maxDeliveryDate'))
    return {
      /** 0 is free. */
      freightValue: amount('freight'),
      exibitionDate: code('exibitionDate'),
      /** Working days. */
      time: integer('time', null),
      /** None when the service names no days. */
      shippingMessage: earliest && latest && new ShippingMessage(earliest, latest, 'simulaProduct'),
      zipCode: object('address', address => read(address).code('cep')) ?? '',
      quantity,
      /** The region's free delivery doesn't hold for this product. */
      exceptionFreeShipping: flag('exceptionFreeShipping'),
      address: object('address', formatAddress) ?? '',
      /** Which the countdown to the cut-off goes by. The service writes the shop's hours, whatever zone it names. */
      actualDateTime: parseServerTime(text('actualDate').slice(0, 19)) ?? new Date(shopNow()),
      zunousDeliveryOption: object('zunousDeliveryOption', ZunousDeliveryOptionModel.fromJson),
      establishmentsPickup: list('establishmentsPickup', EstablishmentsPickupModel.fromJson),
    }
  },
}

/** "Rua A - Campinas/SP", as far as it is known. */
function formatAddress(json: unknown) {
  const { text } = read(json)
  const place = [text('localidade'), text('uf')].filter(Boolean).join('/')
  return [text('logradouro'), place].filter(Boolean).join(' - ')
}
