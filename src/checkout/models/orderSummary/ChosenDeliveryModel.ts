import { parseForecast } from '#/checkout/models/DeliveriesResumeOrderModel'
import { read } from '#/core/models/read'

export type ChosenDeliveryModel = ReturnType<typeof ChosenDeliveryModel.fromJson>

/** One of the deliveries that make up the customer's chosen delivery option, as the order review shows it. */
export const ChosenDeliveryModel = {
  fromJson(json: unknown) {
    const { text, integer, list } = read(json)
    return {
      title: text('tituloEntrega'),
      workingDays: integer('diasUteis', null),
      forecast: parseForecast(json),
      items: list('itens', parseProduct),
    }
  },
}

function parseProduct(json: unknown) {
  const { text, integer } = read(json)
  return {
    quantity: integer('qtd'),
    title: text('nome'),
    hasWarranty: integer('idWarranty') !== 0,
    freeShippingText: text('freteGratis', null),
  }
}
