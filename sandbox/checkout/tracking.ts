/*
 * Derives a delivery's timeline from the order's state and the clock, without storing any
 * progress. The points are rebuilt on each call, payment steps first and delivery steps after
 * them, and a point counts as reached once its date is no longer in the future. The other
 * functions search this list for the current point or a certain code, or turn one point into JSON,
 * so a paid order moves on by itself as time passes.
 */
import { formatDayAndTime } from '../clock'
import type { Order, OrderDelivery } from './orders'

/** One step of a delivery, such as "Nota fiscal emitida". */
export interface TrackingPoint {
  code: string
  title: string
  /** When the delivery reaches it. Undefined while that depends on the bank or the store. */
  date?: Date
  /** The colour once it is reached; green by default. */
  colour?: string
}

const green = '#21AD34'
const orange = '#F5A623'
const blue = '#2296F3'
const red = '#E53935'

/** Returns all points of a delivery in their order, also those that it hasn't reached yet. */
export function getTrackingPoints(order: Order, delivery: OrderDelivery): TrackingPoint[] {
  if (delivery.isExchange) return [{ code: 'TRO', title: 'Vale troca liberado', date: order.decidedAt }]
  const isMoving = order.state === 'paid' && !order.isUnderReview
  // Steps count from the payment decision, in milliseconds: with an interval of 60,000, step 2 is
  // due two minutes after `decidedAt`. A paid order must have `decidedAt`, or this throws.
  const getStepDate = (step: number) => (isMoving ? new Date(order.decidedAt!.getTime() + step * order.stepInterval) : undefined)
  // Both variants use the same two codes, so `hasPassed` works for either. A pickup ends at step
  // 9, a shipment at step 5.
  const lastPoints = delivery.storeId
    ? [
        { code: 'ETR', title: 'Retirada Liberada', date: getStepDate(2) },
        { code: 'ENT', title: 'Produto retirado', date: getStepDate(9) },
      ]
    : [
        { code: 'ETR', title: 'Em transporte', date: getStepDate(2) },
        { code: 'ENT', title: 'Entregue', date: getStepDate(5) },
      ]
  return [...getPaymentPoints(order), { code: 'NFS', title: 'Nota fiscal emitida', date: getStepDate(1) }, ...lastPoints]
}

function getPaymentPoints({ state, date, decidedAt, isUnderReview }: Order): TrackingPoint[] {
  const placed = { code: 'PED', title: 'Pedido realizado', date }
  if (state === 'waiting')
    return [
      { code: 'APG', title: 'Aguardando pagamento', date, colour: orange },
      { code: 'PGO', title: 'Pagamento aprovado' },
    ]
  if (state === 'analysis') return [placed, { code: 'PGA', title: 'Pagamento em Análise', date, colour: blue }]
  if (state === 'refused') return [placed, { code: 'PNA', title: 'Pagamento não Aprovado', date: decidedAt, colour: red }]
  const paid = { code: 'PGO', title: 'Pagamento aprovado', date: decidedAt }
  if (!isUnderReview) return [placed, paid]
  // This point has the same date as the payment but stands after it, so `findLast` makes it the
  // current one during a review.
  return [placed, paid, { code: 'PEA', title: 'Pedido em Análise', date: decidedAt, colour: blue }]
}

export const isReached = ({ date }: TrackingPoint) => !!date && date.getTime() <= Date.now()

/** Returns the last point that a delivery has reached. */
export function getCurrentPoint(order: Order, delivery = order.deliveries[0]!) {
  const points = getTrackingPoints(order, delivery)
  // The order of the list decides, not the dates. The first point is the fallback if none is
  // reached, as for an exchange without `decidedAt`.
  return points.findLast(isReached) ?? points[0]!
}

export const hasPassed = (order: Order, delivery: OrderDelivery, code: string) =>
  getTrackingPoints(order, delivery).some(point => point.code === code && isReached(point))

export function toPointJson(order: Order, delivery: OrderDelivery, point: TrackingPoint, futureColour: string) {
  const { code, title, date, colour = green } = point
  const isPast = isReached(point)
  // Only a waiting order has this point, so the reprint flags below can't be "true" in another
  // state. They are sent as text, not as booleans.
  const isUnpaid = code === 'APG'
  return {
    codPedido: order.id,
    codCliente: order.customer,
    idEntrega: delivery.id,
    data: isPast ? formatDayAndTime(date!) : null,
    status: title,
    ponto: isPast ? code : null,
    descricaoTracking: title,
    descricaoInformativo: '',
    refazerPedido: order.state === 'refused',
    reimprimirBoleto: String(isUnpaid && order.payment.type === 'B'),
    reimprimirPix: String(isUnpaid && order.payment.type === 'PX'),
    corTracking: isPast ? colour : futureColour,
    verEntrega: isPast && code === 'ETR' && !delivery.storeId,
    notaFiscalDisponivel: isPast && code === 'NFS',
  }
}
