import { get, patch, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderModel } from '#/user/models/orders/OrderModel'
import { Tracking } from '#/user/models/orders/Tracking'

const ignoreError = () => undefined

/** Returns a page of ten orders, newest first, or only `numeroPedido`. `bringAll` includes those of the customer's companies. */
export function getMyOrders(customer: number, bringAll: boolean, page: number, periodo: string, numeroPedido = '') {
  const body = { codigoCliente: String(customer), numeroPedido, status: '', periodo }
  const query = { page, rpp: 10, trazerTodos: bringAll }
  return toResult(post(Environment.urlCheckout, '/pedido/listar', body, { query }), answer =>
    answer.parseList('results', OrderModel.fromJson),
  )
}

/** `customer` is the owner of the order. For an order of a company, this is the company's code. */
export function getMyOrdersDetail(customer: number, order: string) {
  const body = { codigoCliente: customer, numeroPedido: order, coresNovasTracking: true }
  return toResult(post(Environment.urlCheckout, '/pedido/detalhes', body), answer =>
    answer.read().object('results', OrderDetailModel.fromJson),
  )
}

/** Returns the tracking points that a delivery has reached. */
export const getTrackingDetail = (customer: number, order: string, delivery: string) =>
  toResult(get(Environment.urlCheckout, `${deliveryPath(customer, order, delivery)}/tracking`), answer =>
    answer.read().has('results') ? answer.parseList('results', Tracking.fromJson) : [],
  )

/** Returns the invoice of a delivery as a PDF file, or undefined if it can't be loaded. */
export async function getNF(customer: number, order: string, delivery: string) {
  const headers = { 'Content-Type': 'application/pdf' }
  const address = `${deliveryPath(customer, order, delivery)}/notafiscal`
  const answer = await get(Environment.urlCheckout, address, { headers, timeout: 30_000 }).catch(ignoreError)
  return answer?.isOk ? answer.bytes : undefined
}

const deliveryPath = (customer: number, order: string, delivery: string) =>
  path`/pedido/${order}/entrega/${delivery}/cliente/${customer}`

/** Returns the deliveries of an order with their products. */
export const getProductsList = (order: string | number) =>
  toResult(get(Environment.urlCheckout, path`/pedidos/${order}/entregas`, { query: { page: 1, rpp: 1000 } }), answer =>
    answer.parseList('results', OrderDeliveryModel.fromJson),
  )

/** Tells the store that the customer has a ticket about this order. */
export async function saveTicketByOrder(order: string) {
  await patch(Environment.urlCheckout, path`/pedidos/${order}/tickets`, undefined, { query: { possuiTicket: true } }).catch(
    ignoreError,
  )
}
