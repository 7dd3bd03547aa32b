import { formatDayAndTime } from '../clock'
import type { Order, OrderDelivery } from './orders'

export interface Point {
  code: string
  title: string
  /** Missing: not planned yet. */
  at?: Date
  colour?: string
}

const green = '#21AD34'
const orange = '#F5A623'
const blue = '#2296F3'
const red = '#E53935'

/** The whole way of a delivery, with the points that lie ahead. */
export function getTrackingPoints(order: Order, delivery: OrderDelivery): Point[] {
  if (delivery.isExchange) return [{ code: 'TRO', title: 'Vale troca liberado', at: order.decidedAt }]
  const later = (steps: number) =>
    order.state === 'paid' && !order.isHeld ? new Date(order.decidedAt!.getTime() + steps * order.pace) : undefined
  return [
    ...getPaymentPoints(order),
    { code: 'NFS', title: 'Nota fiscal emitida', at: later(1) },
    ...(delivery.storeId
      ? [
          { code: 'ETR', title: 'Retirada Liberada', at: later(2) },
          { code: 'ENT', title: 'Produto retirado', at: later(9) },
        ]
      : [
          { code: 'ETR', title: 'Em transporte', at: later(2) },
          { code: 'ENT', title: 'Entregue', at: later(5) },
        ]),
  ]
}

function getPaymentPoints({ state, date, decidedAt, isHeld }: Order): Point[] {
  const placed = { code: 'PED', title: 'Pedido realizado', at: date }
  if (state === 'waiting')
    return [
      { code: 'APG', title: 'Aguardando pagamento', at: date, colour: orange },
      { code: 'PGO', title: 'Pagamento aprovado' },
    ]
  if (state === 'analysis') return [placed, { code: 'PGA', title: 'Pagamento em Análise', at: date, colour: blue }]
  if (state === 'refused') return [placed, { code: 'PNA', title: 'Pagamento não Aprovado', at: decidedAt, colour: red }]
  const paid = { code: 'PGO', title: 'Pagamento aprovado', at: decidedAt }
  return [placed, paid, ...(isHeld ? [{ code: 'PEA', title: 'Pedido em Análise', at: decidedAt, colour: blue }] : [])]
}

export const isReached = ({ at }: Point) => !!at && at.getTime() <= Date.now()

/** Where a delivery is now. */
export function currentPoint(order: Order, delivery = order.deliveries[0]!) {
  const way = getTrackingPoints(order, delivery)
  return way.findLast(isReached) ?? way[0]!
}

export const hasPassed = (order: Order, delivery: OrderDelivery, code: string) =>
  getTrackingPoints(order, delivery).some(point => point.code === code && isReached(point))

export const pointJson = (order: Order, delivery: OrderDelivery, point: Point, unreached: string) => ({
  codPedido: order.id,
  codCliente: order.customer,
  idEntrega: delivery.id,
  data: isReached(point) ? formatDayAndTime(point.at!) : null,
  status: point.title,
  ponto: isReached(point) ? point.code : null,
  descricaoTracking: point.title,
  descricaoInformativo: '',
  refazerPedido: order.state === 'refused',
  reimprimirBoleto: String(point.code === 'APG' && order.payment.type === 'B'),
  reimprimirPix: String(point.code === 'APG' && order.payment.type === 'PX'),
  corTracking: isReached(point) ? (point.colour ?? green) : unreached,
  verEntrega: isReached(point) && point.code === 'ETR' && !delivery.storeId,
  notaFiscalDisponivel: isReached(point) && point.code === 'NFS',
})
