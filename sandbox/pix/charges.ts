import { Hono } from 'hono'
import { findOrder } from '../checkout/orders'

const HOUR = 60 * 60 * 1000

const charges = new Map<number, { qrCode: string; dataValidade: string }>()

/** PIX charges of orders: a code to copy that holds for an hour. */
export const pixCharges = new Hono()
  .post('/registro', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json({ message: 'Pedido não encontrado' }, 404)
    const ends = new Date(Date.now() + HOUR).toLocaleString('pt-BR').replace(',', '')
    const amount = order.total.toFixed(2)
    const qrCode = `00020126360014BR.GOV.BCB.PIX0114${order.id}SANDBOX520400005303986540${amount.length}${amount}5802BR5907TORVALE6009SAO PAULO6304F00D`
    const charge = { qrCode, dataValidade: ends }
    charges.set(order.id, charge)
    return c.json({ records: charge })
  })

  .get('/pedido/:order', c => {
    const charge = charges.get(Number(c.req.param('order')))
    return charge ? c.json({ records: charge }) : c.json({ message: 'Nenhuma cobrança' }, 404)
  })
