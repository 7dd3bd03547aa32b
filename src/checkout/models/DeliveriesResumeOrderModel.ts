import { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { parseServerDate } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { InvalidFormatException } from '#/core/utils/exceptions'

export type DeliveriesResumeOrderModel = ReturnType<typeof DeliveriesResumeOrderModel.fromJson>

/** One delivery of an order. The forecast is worded for the screen that asked; none without both dates. */
export const DeliveriesResumeOrderModel = {
  fromJson(json: unknown, screen: string) {
    const { text, integer, decimal, list } = read(json)
    const minDate = parseServerDate(text('dataMinimaEntrega'))
    const maxDate = parseServerDate(text('dataMaximaEntrega'))
    const message = minDate && maxDate && new ShippingMessage(minDate, maxDate, screen)
    return {
      titleDelivery: text('tituloEntrega'),
      deliveryForecast: message?.deliveryForecast ?? null,
      deliveryDate: message?.deliveryDate ?? null,
      minDate: message?.minDate,
      maxDate: message?.maxDate,
      workingDays: integer('diasUteis'),
      deliveryValue: decimal('valorEntrega'),
      items: list('itens', ItensProductResumeOrderModel.fromJson),
    }
  },
}

/** Products that can't be read are no empty cart. */
export function throwIfUnreadable(deliveries: unknown[], products: unknown[]) {
  const areListed = deliveries.some(delivery => read(delivery).list('itens', item => item).length)
  if (areListed && !products.length) throw new InvalidFormatException('Produtos do carrinho ilegíveis')
}
