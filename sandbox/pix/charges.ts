import { Hono } from 'hono'
import { runLater, sendBankReply } from '../checkout/bank'
import { approved, type BankReply, waiting } from '../checkout/bankReplies'
import { findOrder, type Order, orders } from '../checkout/orders'
import { formatDayAndTime } from '../clock'

const HOUR = 60 * 60 * 1000
/** Whoever buys this pays too late. */
const FORGOTTEN = 1025

/** PIX charges of orders: a code to copy that holds for an hour, and is paid after half a minute. */
export const pixCharges = new Hono()
  .post('/registro', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    const charge = order && getOrCreateCharge(order)
    return charge ? c.json({ records: charge }) : c.json({ message: 'Pedido não encontrado' }, 404)
  })

  .get('/pedido/:order', c => {
    const order = orders.find(({ id }) => id === Number(c.req.param('order')))
    return order?.pix && order.state === 'waiting'
      ? c.json({ records: chargeJson(order.pix) })
      : c.json({ message: 'Nenhuma cobrança' }, 404)
  })

/** An order with goods of other shops gets its code by itself, a little late. */
export function scheduleCharge(order: Order) {
  if (order.payment.type === 'PX' && order.lines.some(({ product }) => product.seller))
    runLater(8000, () => getOrCreateCharge(order))
}

/** The charge of an order that waits for its money: the one there is, or a new one. */
export function getOrCreateCharge(order: Order) {
  if (order.payment.type !== 'PX' || order.state !== 'waiting') return
  if (order.pix) return chargeJson(order.pix)
  const isForgotten = order.lines.some(({ product }) => product.code === FORGOTTEN)
  const amount = order.total.toFixed(2)
  order.pix = {
    code: `00020126360014BR.GOV.BCB.PIX0114${order.id}SANDBOX520400005303986540${amount.length}${amount}5802BR5907TORVALE6009SAO PAULO6304F00D`,
    ends: new Date(Date.now() + (isForgotten ? 40_000 : HOUR)),
  }
  sendBankReply(order, waiting)
  const [seconds, end]: [number, BankReply] = isForgotten
    ? [40, { status: 'CANCELADO', message: 'Tempo para pagamento expirado' }]
    : [30, approved]
  runLater(seconds * 1000, () => {
    if (order.state === 'waiting') sendBankReply(order, end)
  })
  return chargeJson(order.pix)
}

const chargeJson = ({ code, ends }: NonNullable<Order['pix']>) => ({ qrCode: code, dataValidade: formatDayAndTime(ends) })
