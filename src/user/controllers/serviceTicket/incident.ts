import { escapeHtml } from '#/core/functions/escapeHtml'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'

// How the service desk wants a request with an order written. The numbers are its own codes.

/** By it the desk tells whether a ticket is there already. */
export const buildSubject = ({ prefix, parentSubject, subject }: ServiceNode) =>
  `[AA] ${prefix && `${prefix} `}${parentSubject && `${parentSubject} `}${subject}`

const packagingStates: Record<string, number> = {
  'A embalagem chegou em bom estado': 37,
  'A embalagem estava em bom estado e lacrada': 37,
  'A embalagem chegou avariada': 38,
  'A embalagem estava aberta/sem lacre': 38,
  'A embalagem estava danificada e afetou o produto': 38,
  'A embalagem estava lacrada, mas em mau estado': 38,
}

/** What has left can't be cancelled any more. */
const shippedCodes = ['ETR', 'I04', 'I60', 'ENT', 'I22']

/** Without its order, which may not be had, a ticket tells less of it. */
export function buildIncident(request: ServiceRequest, order: { id: string; date: string; detail?: OrderDetailModel }) {
  const { node, description, refundOption } = request
  const delivery = order.detail && findDelivery(request, order.detail.deliveries)
  const point = delivery?.tracking.findLast(({ date }) => date)
  const isCancellation = (!node.type || node.type === 'Cancelamento') && !shippedCodes.includes(point?.code ?? '')
  const state = packagingStates[node.subject]
  const text = [
    delivery?.isPickup && '<p><b>Retira Loja</b></p> ',
    node.ticketSubject && `<p><b>${node.ticketSubject} </b></p>`,
    description && `<br><p><b>Descrição:</b> ${escapeHtml(description)}.</p>`,
  ]
  return {
    subject: buildSubject(node),
    text: text.filter(Boolean).join(''),
    product: isCancellation ? 256 : (node.deskProduct ?? 256),
    category: isCancellation ? 731 : (node.deskCategory ?? 284),
    fields: {
      pedido: Number(order.id),
      opcao_cliente: refundOption ? { id: refundOption } : null,
      estado_embalagem: state ? { id: state } : null,
      ...(delivery && point && buildTrackingFields(delivery, point, order.date)),
    },
  }
}

/** How far the delivery has come. */
const buildTrackingFields = (
  { id, warehouse, shipment }: OrderDelivery,
  point: OrderDelivery['tracking'][number],
  orderDate: string,
) => ({
  datapedido: orderDate.split(' ')[0],
  ultimoponto: point.title,
  dataultimoponto: point.date,
  ...(!!Number(id) && { codigo_entrega: Number(id) }),
  ...(warehouse && { cd_expedicao_txt: warehouse }),
  ...(shipment?.carrier && { transportadora_de_entrega: shipment.carrier }),
})

/** The one that the request is about: by its code, else by its products; the first when neither is known. */
function findDelivery(request: ServiceRequest, deliveries: OrderDelivery[]) {
  const code = request.dataNF?.id || request.delivery
  const products = [...request.productsTechnicalAssistance, ...request.productsReturn].map(({ code }) => code)
  const named = deliveries.find(({ id }) => !!id && id === code)
  if (named || !products.length) return named ?? (code && deliveries.length > 1 ? undefined : deliveries[0])
  return deliveries.find(({ items }) => items.some(({ productCode }) => products.includes(String(productCode))))
}
