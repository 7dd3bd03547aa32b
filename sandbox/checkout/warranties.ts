import { Hono } from 'hono'
import { toCents } from '../catalogue/prices'
import { findCustomer } from '../client/customers'
import { refused } from '../client/outcomes'
import { formatDayAndTime } from '../clock'
import { itemJson } from './orderJson'
import { type Order, orders } from './orders'

/** The extended warranties that a customer bought, for a company too. */
export const boughtWarranties = new Hono()
  .post('/pedido/garantia/listar', async c => {
    const { codigoCliente } = await c.req.json()
    const pedidos = insuredOrders(codigoCliente).map(order => ({
      codPedido: order.id,
      dataPedido: formatDayAndTime(order.date),
      totalGarantia: insuredItems(order).total,
    }))
    return c.json({ results: { pedidos: pedidos.length ? pedidos : null } })
  })

  .post('/pedido/garantia/detalhes', async c => {
    const { codigoCliente, numeroPedido } = await c.req.json()
    const order = insuredOrders(codigoCliente).find(({ id }) => id === Number(numeroPedido))
    if (!order) return c.json(refused('Pedido não encontrado'), 404)
    const dataPedido = formatDayAndTime(order.date)
    const { items, total } = insuredItems(order)
    const itens = items.map(item => ({ ...item, dataPedido }))
    return c.json({ results: { codPedido: order.id, dataPedido, totalGarantiaEstendida: total, itens } })
  })

function insuredOrders(customer: unknown) {
  const code = Number(customer)
  const codes = [code, ...(findCustomer(code)?.companies ?? []).map(({ codCliente }) => codCliente)]
  return orders.filter(order => codes.includes(order.customer) && order.state === 'paid' && insuredItems(order).items.length)
}

function insuredItems(order: Order) {
  const items = order.deliveries
    .flatMap(delivery => delivery.lines.map(line => itemJson(order, delivery, line)))
    .filter(({ garantia }) => garantia)
  return { items, total: toCents(items.reduce((sum, item) => sum + item.valorTotalGarantia, 0)) }
}
