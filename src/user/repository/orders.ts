import { get, patch, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderModel } from '#/user/models/orders/OrderModel'
import { Tracking } from '#/user/models/orders/Tracking'

const none = () => undefined

/** Ten orders a page, the newest first; none when the service gives no list. `bringAll`: those of the customer's companies too. */
export async function getMyOrders(customer: number, bringAll: boolean, page: number, periodo: string) {
  const body = { codigoCliente: String(customer), numeroPedido: '', status: '', periodo }
  const query = { page, rpp: 10, trazerTodos: bringAll }
  const answer = await post(Environment.urlCheckout, '/pedido/listar', body, { query }).catch(none)
  return answer?.isOk ? answer.list('results', OrderModel.fromJson) : undefined
}

/** `customer` is the order's own: the company's code for an order of a company. None when it can't be had. */
export const getMyOrdersDetail = (customer: number, order: string) =>
  post(Environment.urlCheckout, '/pedido/detalhes', {
    codigoCliente: customer,
    numeroPedido: order,
    coresNovasTracking: true,
  })
    .then(answer => (answer.isOk ? answer.read().inner('results', OrderDetailModel.fromJson) : undefined))
    .catch(none)

/** The points that a delivery has passed; none, not even an empty list, when the service doesn't tell. */
export async function getTrackingDetail(customer: number, order: string, delivery: string) {
  const answer = await get(Environment.urlCheckout, `${deliveryPath(customer, order, delivery)}/tracking`).catch(none)
  if (!answer?.isOk || answer.json === undefined) return
  return answer.read().has('results') ? answer.list('results', Tracking.fromJson) : []
}

/** The invoice of a delivery as a PDF file; none when it can't be had. */
export async function getNF(customer: number, order: string, delivery: string) {
  const headers = { 'Content-Type': 'application/pdf' }
  const address = `${deliveryPath(customer, order, delivery)}/notafiscal`
  const answer = await get(Environment.urlCheckout, address, { headers, timeout: 30_000 }).catch(none)
  return answer?.isOk ? answer.bytes : undefined
}

const deliveryPath = (customer: number, order: string, delivery: string) =>
  path`/pedido/${order}/entrega/${delivery}/cliente/${customer}`

/** An order's deliveries with what is in them; none when the service gives no list. */
export async function getProductsList(order: string | number) {
  const query = { page: 1, rpp: 1000 }
  const answer = await get(Environment.urlCheckout, path`/pedidos/${order}/entregas`, { query }).catch(none)
  return answer?.isOk ? answer.list('results', OrderDeliveryModel.fromJson) : undefined
}

/** Marks an order that its customer has asked for help with. */
export async function saveTicketByOrder(order: string) {
  await patch(Environment.urlCheckout, path`/pedidos/${order}/tickets`, undefined, { query: { possuiTicket: true } }).catch(none)
}
