import { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ShippingMessage } from '#/checkout/models/ShippingMessage'
import { parseServerDate } from '#/core/functions/dates'
import { read } from '#/core/models/read'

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
