import { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { parseServerDate } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { InvalidFormatException } from '#/core/utils/exceptions'

export type DeliveriesResumeOrderModel = ReturnType<typeof DeliveriesResumeOrderModel.fromJson>

/** One delivery of an order. */
export const DeliveriesResumeOrderModel = {
  /** `screen` chooses the words of the forecast, such as "Chegará amanhã". */
  fromJson(json: unknown, screen: string) {
    const { text, integer, decimal, list } = read(json)
    const minDate = parseServerDate(text('dataMinimaEntrega'))
    const maxDate = parseServerDate(text('dataMaximaEntrega'))
    const message = minDate && maxDate ? new ShippingMessage(minDate, maxDate, screen) : undefined
    return {
      titleDelivery: text('tituloEntrega'),
      // these four are missing unless the service sends both the first and the last possible day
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

/** Throws if the deliveries have products, but none could be parsed. The cart would then seem to be empty. */
export function throwIfProductsUnreadable(rawDeliveries: unknown[], parsedProducts: unknown[]) {
  const rawProducts = rawDeliveries.flatMap(delivery => read(delivery).list('itens', item => item))
  const isUnreadable = rawProducts.length > 0 && parsedProducts.length === 0
  if (isUnreadable) throw new InvalidFormatException('Produtos do carrinho ilegíveis')
}
