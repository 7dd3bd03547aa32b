import { Hono } from 'hono'
import { runLater, sendBankReply } from '../checkout/bank'
import { approved, type BankReply, waiting } from '../checkout/bankReplies'
import { findOrder, type Order, orders } from '../checkout/orders'
import { formatDayAndTime } from '../clock'

const HOUR = 60 * 60 * 1000
/** The PIX code of an order with this product is never paid, and expires after 40 seconds. */
const UNPAID_PRODUCT = 1025

const expired: BankReply = { status: 'CANCELADO', message: 'Tempo para pagamento expirado' }

/** Creates the PIX codes of orders. A code is valid for an hour, and the order counts as paid after 30 seconds. */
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
      ? c.json({ records: toChargeJson(order.pix) })
      : c.json({ message: 'Nenhuma cobrança' }, 404)
  })

/** Creates the PIX code of an order with marketplace products after 8 seconds. For other orders, the app requests it. */
export function scheduleCharge(order: Order) {
  const isFromMarketplace = order.lines.some(({ product }) => product.seller)
  if (order.payment.type === 'PX' && isFromMarketplace) runLater(8000, () => getOrCreateCharge(order))
}

/** Returns the text that a customer copies into their bank's app. */
function buildPixCode({ id, total }: Order) {
  const amount = total.toFixed(2)
  return `00020126360014BR.GOV.BCB.PIX0114${id}SANDBOX520400005303986540${amount.length}${amount}5802BR5907TORVALE6009SAO PAULO6304F00D`
}

/** Returns undefined if the order isn't paid by PIX, or no longer waits for its payment. */
export function getOrCreateCharge(order: Order) {
  if (order.payment.type !== 'PX' || order.state !== 'waiting') return
  if (order.pix) return toChargeJson(order.pix)
  const isNeverPaid = order.lines.some(({ product }) => product.code === UNPAID_PRODUCT)
  order.pix = {
    code: buildPixCode(order),
    ends: new Date(Date.now() + (isNeverPaid ? 40_000 : HOUR)),
  }
  sendBankReply(order, waiting)
  runLater(isNeverPaid ? 40_000 : 30_000, () => {
    if (order.state === 'waiting') sendBankReply(order, isNeverPaid ? expired : approved)
  })
  return toChargeJson(order.pix)
}

const toChargeJson = ({ code, ends }: NonNullable<Order['pix']>) => ({ qrCode: code, dataValidade: formatDayAndTime(ends) })
