import { Hono } from 'hono'
import { findOrder, type Order } from '../checkout/orders'
import { formatDay, formatIsoDay } from '../clock'
import { environment } from '../environment'
import { pdf } from '../pdf'

const DAY = 24 * 60 * 60 * 1000
/** The billet of an order with marketplace products is only ready after these milliseconds. */
const PREPARATION_TIME = 6000

const getDueDate = ({ date }: Order) => new Date(date.getTime() + 3 * DAY)

/** Returns the digits that the customer types to pay the billet. */
function buildDigitableLine({ id, total }: Order) {
  const amount = String(Math.round(total * 100)).padStart(10, '0')
  return `23790.${String(id).slice(0, 5)} 60000.${String(id).slice(-6)} 00000.000000 1 9987${amount}`
}

/** Creates the billets. They come from two banks, and each bank has its own response format. */
export const billets = new Hono()
  .post('/', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json({ message: 'Pedido não encontrado' }, 404)
    const line = buildDigitableLine(order)
    const [day, month, year] = formatDay(getDueDate(order)).split('/')
    return c.json(
      order.id % 2
        ? { codBanco: '237', results: { linhaDigitavel: line, dtVencimento: `${day}.${month}.${year}` } }
        : { codBanco: '033', results: { value: { titulo: { linDig: line, dtVencto: `${day}${month}${year}` } } } },
    )
  })

  .get('/pedido/:order/cliente/:customer', c => {
    const order = findOrder(c.req.param('order'), c.req.param('customer'))
    const isFromMarketplace = order?.lines.some(({ product }) => product.seller)
    const isReady = !!order && Date.now() - order.date.getTime() >= PREPARATION_TIME
    if (!isFromMarketplace || !isReady) return c.json({ message: 'Boleto não encontrado' }, 404)
    const urlPdf = `https://www.torvale.sandbox/boletos/${order.id}.pdf`
    const dataVencimento = formatIsoDay(getDueDate(order))
    return c.json({ results: { urlPdf, linhaDigitavel: buildDigitableLine(order), dataVencimento } })
  })

/** Returns the billet as a PDF file. */
export const billetFiles = new Hono().get('/boleto/app/:order/c/:customer/:access', c => {
  const { order: code, customer, access } = c.req.param()
  const order = findOrder(code, customer)
  if (!order || access !== environment.BILLET_ACCESS_CODE) return c.json({ message: 'Boleto não encontrado' }, 404)
  return c.body(pdf([`Boleto do pedido ${order.id}`, buildDigitableLine(order)]), 200, { 'Content-Type': 'application/pdf' })
})
