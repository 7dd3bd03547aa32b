/*
 * Reports the extended warranties in paid orders, either as a list of orders with totals or as the
 * insured items of one order. Both routes start from `findInsuredOrders` and then take the items
 * and their total from `getInsuredItems`. Nothing is stored here: each request computes its answer
 * from `orders`.
 */
import { Hono } from 'hono'
import { toCents } from '../catalogue/prices'
import { findCustomer } from '../client/customers'
import { refused } from '../client/outcomes'
import { formatDayAndTime } from '../clock'
import { toItemJson } from './orderJson'
import { type Order, orders } from './orders'

/** Lists the extended warranties that a customer has bought, for themselves or for one of their companies. */
export const boughtWarranties = new Hono()
  .post('/pedido/garantia/listar', async c => {
    const { codigoCliente } = await c.req.json()
    const pedidos = findInsuredOrders(codigoCliente).map(order => ({
      codPedido: order.id,
      dataPedido: formatDayAndTime(order.date),
      totalGarantia: getInsuredItems(order).total,
    }))
    // Without any insured order the response holds null, not an empty list.
    return c.json({ results: { pedidos: pedidos.length ? pedidos : null } })
  })

  .post('/pedido/garantia/detalhes', async c => {
    const { codigoCliente, numeroPedido } = await c.req.json()
    // Searching only the buyer's insured orders means that an order that is unpaid, has no
    // warranty or belongs to somebody else gets the same 404 as an unknown number.
    const order = findInsuredOrders(codigoCliente).find(({ id }) => id === Number(numeroPedido))
    if (!order) return c.json(refused('Pedido não encontrado'), 404)
    const dataPedido = formatDayAndTime(order.date)
    const { items, total } = getInsuredItems(order)
    const itens = items.map(item => ({ ...item, dataPedido }))
    return c.json({ results: { codPedido: order.id, dataPedido, totalGarantiaEstendida: total, itens } })
  })

/** Returns the paid orders that contain a warranty. */
function findInsuredOrders(customer: unknown) {
  const code = Number(customer)
  // The code of a company finds no customer here, so only the company's own orders remain.
  const companies = findCustomer(code)?.companies ?? []
  const buyers = [code, ...companies.map(({ codCliente }) => codCliente)]
  const paidOrders = orders.filter(order => buyers.includes(order.customer) && order.state === 'paid')
  return paidOrders.filter(order => getInsuredItems(order).items.length)
}

/** Returns the products that were bought with a warranty, and the price of all warranties. */
function getInsuredItems(order: Order) {
  const items = order.deliveries
    .flatMap(delivery => delivery.lines.map(line => toItemJson(order, delivery, line)))
    .filter(({ garantia }) => garantia)
  // The prices are added first and `toCents` is applied once, to the sum. Without items the sum
  // starts and ends at 0.
  return { items, total: toCents(items.reduce((sum, item) => sum + item.valorTotalGarantia, 0)) }
}
