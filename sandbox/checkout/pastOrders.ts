import { Hono } from 'hono'
import { findCustomer } from '../client/customers'
import { refused } from '../client/outcomes'
import { pdf } from '../pdf'
import { detailJson, listedJson, toSellerJson } from './orderJson'
import { findOrder, orders } from './orders'
import { getTrackingPoints, hasPassed, isReached, pointJson } from './tracking'

const MONTH = 31 * 24 * 60 * 60 * 1000
const NEW_GREY = '#CFCFD4'
const OLD_GREY = '#b5b5b5'

const notFound = refused('Pedido não encontrado')

/** What becomes of the orders: each is shown to its own customer or company only. */
export const pastOrders = new Hono()
  .post('/pedido/listar', async c => {
    const { codigoCliente, numeroPedido, periodo } = await c.req.json()
    const { page = '1', rpp = '10', trazerTodos } = c.req.query()
    const companies = trazerTodos === 'true' ? findCustomer(Number(codigoCliente))?.companies : undefined
    const codes = [Number(codigoCliente), ...(companies ?? []).map(company => company.codCliente)]
    const since = Date.now() - (Number.parseInt(periodo, 10) || 3) * MONTH
    const found = orders.filter(
      ({ id, customer, date }) =>
        codes.includes(customer) && date.getTime() > since && (!numeroPedido || id === Number(numeroPedido)),
    )
    const start = (Number(page) - 1) * Number(rpp)
    return c.json({ results: found.slice(start, start + Number(rpp)).map(listedJson) })
  })

  .post('/pedido/detalhes', async c => {
    const { codigoCliente, numeroPedido, coresNovasTracking } = await c.req.json()
    const order = findOrder(numeroPedido, codigoCliente)
    return order ? c.json({ results: detailJson(order, coresNovasTracking ? NEW_GREY : OLD_GREY) }) : c.json(notFound, 404)
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/tracking', c => {
    const { order, delivery } = deliveryOf(c.req.param())
    if (!order || !delivery) return c.json(notFound, 404)
    const points = getTrackingPoints(order, delivery).filter(isReached)
    return c.json({ results: points.map(point => pointJson(order, delivery, point, NEW_GREY)) })
  })

  .get('/pedido/:order/entrega/:delivery/cliente/:customer/notafiscal', c => {
    const { order, delivery } = deliveryOf(c.req.param())
    if (!order || !delivery || toSellerJson(delivery) || !hasPassed(order, delivery, 'NFS')) return c.json(notFound, 404)
    const lines = delivery.lines.map(({ product, quantity }) => `${quantity} x ${product.reference}`)
    return c.body(pdf([`Nota fiscal do pedido ${order.id}`, ...lines]), 200, { 'Content-Type': 'application/pdf' })
  })

function deliveryOf(named: Record<'order' | 'delivery' | 'customer', string>) {
  const order = findOrder(named.order, named.customer)
  return { order, delivery: order?.deliveries.find(({ id }) => id === Number(named.delivery)) }
}
