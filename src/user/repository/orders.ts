import { get, patch, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { OrderModel } from '#/user/models/orders/OrderModel'
import { Tracking } from '#/user/models/orders/Tracking'

const ignoreError = () => undefined
const noBody = undefined
const ordersPerPage = 10
const allOnOnePage = { page: 1, rpp: 1000 }
const invoiceTimeout = 30_000

/** Returns a page of orders, newest first, or only `orderNumber`. `bringAll` adds those of the customer's companies. */
export function getMyOrders(customer: number, bringAll: boolean, page: number, period: string, orderNumber = '') {
  const anyStatus = ''
  const body = { codigoCliente: String(customer), numeroPedido: orderNumber, status: anyStatus, periodo: period }
  const query = { page, rpp: ordersPerPage, trazerTodos: bringAll }
  return toResult(post(Environment.urlCheckout, '/pedido/listar', body, { query }), answer =>
    answer.parseList('results', OrderModel.fromJson),
  )
}

/** `customer` is the code of the order's owner: the customer, or one of their companies. */
export function getMyOrdersDetail(customer: number, order: string) {
  const body = {
    codigoCliente: customer,
    numeroPedido: order,
    coresNovasTracking: true,
  }
  return toResult(post(Environment.urlCheckout, '/pedido/detalhes', body), answer =>
    answer.read().object('results', OrderDetailModel.fromJson),
  )
}

/** Returns the tracking points of a delivery, for example "shipped". */
export const getTrackingDetail = (customer: number, order: string, delivery: string) =>
  toResult(get(Environment.urlCheckout, `${deliveryPath(customer, order, delivery)}/tracking`), answer => {
    // an answer without `results` means that there are no tracking points yet, but `parseList` would take it for a failure
    const hasPoints = answer.read().has('results')
    return hasPoints ? answer.parseList('results', Tracking.fromJson) : []
  })

/** Returns the invoice of a delivery as a PDF file, or undefined if it can't be loaded. */
export const getNF = (customer: number, order: string, delivery: string) =>
  getInvoiceFile(`${deliveryPath(customer, order, delivery)}/notafiscal`, 'application/pdf')

/** Returns the invoice of a delivery as an XML file, which accountants need. Undefined if it can't be loaded. */
export const getXML = (customer: number, order: string, delivery: string) =>
  getInvoiceFile(`${deliveryPath(customer, order, delivery)}/notafiscal-xml`, 'application/xml')

async function getInvoiceFile(address: string, fileType: string) {
  const headers = { 'Content-Type': fileType } // the service expects this header, not `Accept`
  const answer = await get(Environment.urlCheckout, address, { headers, timeout: invoiceTimeout }).catch(ignoreError)
  return answer?.isOk ? answer.bytes : undefined
}

const deliveryPath = (customer: number, order: string, delivery: string) =>
  path`/pedido/${order}/entrega/${delivery}/cliente/${customer}`

/** Returns the deliveries of an order with their products. */
export const getProductsList = (order: string | number) =>
  toResult(get(Environment.urlCheckout, path`/pedidos/${order}/entregas`, { query: allOnOnePage }), answer =>
    answer.parseList('results', OrderDeliveryModel.fromJson),
  )

/** Marks an order as one with a ticket. `OrderDetailModel.hasTicket` is then true. */
export async function saveTicketByOrder(order: string) {
  const request = patch(Environment.urlCheckout, path`/pedidos/${order}/tickets`, noBody, { query: { possuiTicket: true } })
  await request.catch(ignoreError)
}
