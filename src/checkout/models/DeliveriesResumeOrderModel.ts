import { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { parseServerDate } from '#/core/functions/dates'
import { keepUnparsed, read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { InvalidFormatException } from '#/core/utils/exceptions'

export type DeliveriesResumeOrderModel = ReturnType<typeof DeliveriesResumeOrderModel.fromJson>

/** One of the deliveries in which the products of the cart arrive. */
export const DeliveriesResumeOrderModel = {
  /** The words of the forecast, such as "Chegará amanhã", depend on the `screen` that shows it. */
  fromJson(json: unknown, screen: string) {
    const { text, integer, decimal, list } = read(json)
    const forecast = parseForecast(json, screen)
    return {
      titleDelivery: text('tituloEntrega'),
      deliveryForecast: forecast?.deliveryForecast,
      deliveryDate: forecast?.deliveryDate,
      minDate: forecast?.minDate,
      maxDate: forecast?.maxDate,
      workingDays: integer('diasUteis'),
      deliveryValue: decimal('valorEntrega'),
      items: list('itens', ItensProductResumeOrderModel.fromJson),
    }
  },
}

/** Returns when a delivery arrives. Undefined unless the service sends both the first and the last possible day. */
export function parseForecast(delivery: unknown, screen?: string) {
  const { text } = read(delivery)
  const minDate = parseServerDate(text('dataMinimaEntrega'))
  const maxDate = parseServerDate(text('dataMaximaEntrega'))
  return minDate && maxDate ? new ShippingMessage(minDate, maxDate, screen) : undefined // `screen` decides how it is worded
}

/** Throws if the deliveries have products, but none could be parsed. Otherwise the cart would seem to be empty. */
export function throwIfAllProductsUnreadable(rawDeliveries: unknown[], parsedProducts: unknown[]) {
  const rawProducts = rawDeliveries.flatMap(delivery => read(delivery).list('itens', keepUnparsed))
  const isUnreadable = rawProducts.length > 0 && parsedProducts.length === 0
  if (isUnreadable) throw new InvalidFormatException('Produtos do carrinho ilegíveis')
}
