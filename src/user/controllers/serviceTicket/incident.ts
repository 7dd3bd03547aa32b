import { escapeHtml } from '#/core/functions/escapeHtml'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'

// Builds a ticket in the form that the service desk expects. The numbers are the desk's own codes.

/** Builds the subject, by which `findTicket` recognises a ticket that already exists. */
export const buildSubject = ({ prefix, parentSubject, subject }: ServiceNode) =>
  ['[AA]', ...[prefix, parentSubject].filter(Boolean), subject].join(' ')

const packagingStates: Record<string, number> = {
  'A embalagem chegou em bom estado': 37,
  'A embalagem estava em bom estado e lacrada': 37,
  'A embalagem chegou avariada': 38,
  'A embalagem estava aberta/sem lacre': 38,
  'A embalagem estava danificada e afetou o produto': 38,
  'A embalagem estava lacrada, mas em mau estado': 38,
}

/** The tracking codes of deliveries that have left the store, so that they can't be cancelled any more. */
const shippedCodes = ['ETR', 'I04', 'I60', 'ENT', 'I22']

/** If the order's `detail` couldn't be loaded, the ticket doesn't say anything about the delivery. */
export function buildIncident(request: ServiceRequest, order: { id: string; date: string; detail?: OrderDetailModel }) {
  const { node, description, refundOption } = request
  const delivery = order.detail && findDelivery(request, order.detail.deliveries)
  const latestPoint = delivery?.tracking.findLast(({ date }) => date)
  const isShipped = shippedCodes.includes(latestPoint?.code ?? '')
  const isCancellation = !isShipped && (!node.type || node.type === 'Cancelamento')
  const packagingState = packagingStates[node.subject]
  const paragraphs = [
    delivery?.isPickup && '<p><b>Retira Loja</b></p> ',
    node.ticketSubject && `<p><b>${node.ticketSubject} </b></p>`,
    description && `<br><p><b>Descrição:</b> ${escapeHtml(description)}.</p>`,
  ]
  return {
    subject: buildSubject(node),
    text: paragraphs.filter(Boolean).join(''),
    product: isCancellation ? 256 : (node.deskProduct ?? 256),
    category: isCancellation ? 731 : (node.deskCategory ?? 284),
    fields: {
      pedido: Number(order.id),
      opcao_cliente: refundOption ? { id: refundOption } : null,
      estado_embalagem: packagingState ? { id: packagingState } : null,
      ...(delivery && latestPoint && buildTrackingFields(delivery, latestPoint, order.date)),
    },
  }
}

/** Builds the fields that tell the desk where the delivery is. */
const buildTrackingFields = (
  { id, warehouse, shipment }: OrderDelivery,
  latestPoint: OrderDelivery['tracking'][number],
  orderDate: string,
) => ({
  datapedido: orderDate.split(' ')[0],
  ultimoponto: latestPoint.title,
  dataultimoponto: latestPoint.date,
  ...(!!Number(id) && { codigo_entrega: Number(id) }),
  ...(warehouse && { cd_expedicao_txt: warehouse }),
  ...(shipment?.carrier && { transportadora_de_entrega: shipment.carrier }),
})

/** Finds the delivery that the request is about by its id, otherwise by its products. Without both, it is the first one. */
function findDelivery(request: ServiceRequest, deliveries: OrderDelivery[]) {
  const deliveryId = request.dataNF?.id || request.delivery
  const delivery = deliveries.find(({ id }) => !!id && id === deliveryId)
  if (delivery) return delivery

  const products = [...request.productsTechnicalAssistance, ...request.productsReturn].map(({ code }) => code)
  if (products.length) {
    return deliveries.find(({ items }) => items.some(({ productCode }) => products.includes(String(productCode))))
  }
  // an unknown id may belong to any of several deliveries
  return deliveryId && deliveries.length > 1 ? undefined : deliveries[0]
}
