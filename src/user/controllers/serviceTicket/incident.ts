import { escapeHtml } from '#/core/functions/escapeHtml'
import type { ServiceNode } from '#/user/models/autoService/ServiceNode'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'

// This file builds tickets as the service desk expects them. The numbers in it are the desk's own codes.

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

const cancellationCodes = { product: 256, category: 731 }
/** The service desk's codes for help options without codes of their own. */
const defaultCodes = { product: 256, category: 284 }

/** The tracking codes of deliveries that are shipped or ready for pickup, and therefore can't be cancelled any more. */
const shippedCodes = ['ETR', 'I04', 'I60', 'ENT', 'I22']

/** Builds the data of a new ticket. Without the order's `detail`, the ticket contains nothing about the delivery. */
export function buildIncident(request: ServiceRequest, order: { id: string; date: string; detail?: OrderDetailModel }) {
  const { node, refundOption } = request
  const delivery = order.detail && findDelivery(request, order.detail.deliveries)
  // `tracking` also lists the points that the delivery hasn't reached yet: these have no date
  const latestPoint = delivery?.tracking.findLast(({ date }) => date)
  const isShipped = shippedCodes.includes(latestPoint?.code ?? '')
  const packagingState = packagingStates[node.subject]
  const trackingFields = delivery && latestPoint && buildTrackingFields(delivery, latestPoint, order.date)
  return {
    subject: buildSubject(node),
    text: buildTicketHtml(request, delivery),
    ...getDeskProductAndCategory(node, { isShipped }),
    fields: {
      pedido: Number(order.id),
      opcao_cliente: refundOption ? { id: refundOption } : null,
      estado_embalagem: packagingState ? { id: packagingState } : null,
      ...trackingFields,
    },
  }
}

function buildTicketHtml({ node, description }: ServiceRequest, delivery?: OrderDelivery) {
  const paragraphs: string[] = []
  if (delivery?.isPickup) paragraphs.push('<p><b>Retira Loja</b></p> ')
  // this text comes from the store: only the customer's description must be escaped
  if (node.ticketHeading) paragraphs.push(`<p><b>${node.ticketHeading} </b></p>`)
  if (description) paragraphs.push(`<br><p><b>Descrição:</b> ${escapeHtml(description)}.</p>`)
  return paragraphs.join('')
}

function getDeskProductAndCategory({ type, deskProduct, deskCategory }: ServiceNode, { isShipped }: { isShipped: boolean }) {
  const isCancellation = !type || type === 'Cancelamento'
  if (isCancellation && !isShipped) return cancellationCodes
  return { product: deskProduct ?? defaultCodes.product, category: deskCategory ?? defaultCodes.category }
}

/** Builds the fields that tell the service desk how far the delivery has got. Those without a value aren't sent. */
const buildTrackingFields = (
  { id, warehouse, shipment }: OrderDelivery,
  latestPoint: OrderDelivery['tracking'][number],
  orderDate: string,
) => ({
  datapedido: orderDate.split(' ')[0],
  ultimoponto: latestPoint.title,
  dataultimoponto: latestPoint.date,
  codigo_entrega: Number(id) || undefined,
  cd_expedicao_txt: warehouse || undefined,
  transportadora_de_entrega: shipment?.carrier || undefined,
})

/**
 * Finds the delivery that the request is about: by its id, otherwise by the chosen products. If the request has neither, returns
 * the first delivery. Undefined if none matches.
 */
function findDelivery(request: ServiceRequest, deliveries: OrderDelivery[]) {
  const delivery = deliveries.find(({ id }) => !!id && id === request.delivery)
  if (delivery) return delivery

  const chosenProducts = [...request.productsTechnicalAssistance, ...request.productsReturn].map(({ code }) => code)
  if (chosenProducts.length) {
    return deliveries.find(({ items }) => items.some(({ productCode }) => chosenProducts.includes(String(productCode))))
  }
  // the id matches none of several deliveries: don't guess
  if (request.delivery && deliveries.length > 1) return undefined
  // Return the only delivery. If the request is about the whole order, its first delivery represents it.
  return deliveries[0]
}
