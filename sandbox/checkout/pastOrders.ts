import { Hono } from 'hono'
import { findCustomer } from '../client/customers'
import { refused } from '../client/outcomes'
import { pdf } from '../pdf'
import { toListedOrderJson, toOrderDetailJson, toSellerJson } from './orderJson'
import { findOrder, type Order, type OrderDelivery, orders } from './orders'
import { getTrackingPoints, hasPassed, isReached, toPointJson } from './tracking'

const MONTH = 31 * 24 * 60 * 60 * 1000

/** The colour of tracking points that an order hasn't reached yet. An app gets the new one only if it asks for it. */
const futureGrey = '#CFCFD4'
const oldFutureGrey = '#b5b5b5'

const notFound = refused('Pedido não encontrado')

/** The lists, details, tracking points and invoices of orders. Each order is shown only to its own customer or company. */
export const pastOrders = new Hono()
  .post('/pedido/listar', async c => {
    const { codigoCliente, numeroPedido, periodo } = await c.req.json()
    const { page = '1', rpp = '10', trazerTodos } = c.req.query()
    const companies = trazerTodos === 'true' ? findCustomer(Number(codigoCliente))?.companies : undefined
    const customerCodes = [Number(codigoCliente), ...(companies ?? []).map(company => company.codCliente)]
    // `periodo` is a text such as "3-meses"
    const months = Number.parseInt(periodo, 10) || 3
    const since = Date.now() - months * MONTH
    const matches = orders.filter(
      ({ id, customer, date }) =>
        customerCodes.includes(customer) && date.getTime() > since && (!numeroPedido || id === Number(numeroPedido)),
    )
    const start = (Number(page) - 1) * Number(rpp)
    return c.json({ results: matches.slice(start, start + Number(rpp)).map(toListedOrderJson) })
  })

  .post('/pedido/detalhes', async c => {
    const { codigoCliente, numeroPedido, coresNovasTracking } = await c.req.json()
    const order = findOrder(numeroPedido, codigoCliente)
    if (!order) return c.json(notFound, 404)
    return c.json({ results: toOrderDetailJson(order, coresNovasTracking ? futureGrey : oldFutureGrey) })
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/tracking', c => {
    const { order, delivery } = findDelivery(c.req.param())
    if (!order || !delivery) return c.json(notFound, 404)
    const points = getTrackingPoints(order, delivery).filter(isReached)
    return c.json({ results: points.map(point => toPointJson(order, delivery, point, futureGrey)) })
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/notafiscal', c => {
    const { order, delivery } = findDelivery(c.req.param())
    if (!order || !delivery || !hasOwnInvoice(order, delivery)) return c.json(notFound, 404)
    const lines = delivery.lines.map(({ product, quantity }) => `${quantity} x ${product.reference}`)
    return c.body(pdf([`Nota fiscal do pedido ${order.id}`, ...lines]), 200, { 'Content-Type': 'application/pdf' })
  })

/** Finds an order of this customer, and one of its deliveries. Either is undefined if it doesn't exist. */
export function findDelivery(codes: Record<'order' | 'delivery' | 'customer', string>) {
  const order = findOrder(codes.order, codes.customer)
  return { order, delivery: order?.deliveries.find(({ id }) => id === Number(codes.delivery)) }
}

/** True once the store has issued an invoice for this delivery. Other sellers send their own invoices. */
export const hasOwnInvoice = (order: Order, delivery: OrderDelivery) =>
  !toSellerJson(delivery) && hasPassed(order, delivery, 'NFS')
