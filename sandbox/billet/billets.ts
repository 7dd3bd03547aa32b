import { Hono } from 'hono'
import { findOrder, type Order } from '../checkout/orders'
import { formatDay, formatIsoDay } from '../clock'
import { environment } from '../environment'
import { pdf } from '../pdf'

const DAY = 24 * 60 * 60 * 1000
/** The other shops' billet isn't ready at once. */
const PREPARATION = 6000

const dueDate = ({ date }: Order) => new Date(date.getTime() + 3 * DAY)

function digitableLine({ id, total }: Order) {
  const amount = String(Math.round(total * 100)).padStart(10, '0')
  return `23790.${String(id).slice(0, 5)} 60000.${String(id).slice(-6)} 00000.000000 1 9987${amount}`
}

/** Two banks make the billets, and each writes them its own way. */
export const billets = new Hono()
  .post('/', async c => {
    const { codPedido, codCliente } = await c.req.json()
    const order = findOrder(codPedido, codCliente)
    if (!order) return c.json({ message: 'Pedido não encontrado' }, 404)
    const line = digitableLine(order)
    const [day, month, year] = formatDay(dueDate(order)).split('/')
    return c.json(
      order.id % 2
        ? { codBanco: '237', results: { linhaDigitavel: line, dtVencimento: `${day}.${month}.${year}` } }
        : { codBanco: '033', results: { value: { titulo: { linDig: line, dtVencto: `${day}${month}${year}` } } } },
    )
  })

  .get('/pedido/:order/cliente/:customer', c => {
    const order = findOrder(c.req.param('order'), c.req.param('customer'))
    const isForeign = order?.lines.some(({ product }) => product.seller)
    if (!order || !isForeign || Date.now() - order.date.getTime() < PREPARATION)
      return c.json({ message: 'Boleto não encontrado' }, 404)
    const urlPdf = `https://www.torvale.sandbox/boletos/${order.id}.pdf`
    const dataVencimento = formatIsoDay(dueDate(order))
    return c.json({ results: { urlPdf, linhaDigitavel: digitableLine(order), dataVencimento } })
  })

/** The billet as a file. */
export const billetFiles = new Hono().get('/boleto/app/:order/c/:customer/:access', c => {
  const { order: code, customer, access } = c.req.param()
  const order = findOrder(code, customer)
  if (!order || access !== environment.BILLET_ACCESS_CODE) return c.json({ message: 'Boleto não encontrado' }, 404)
  return c.body(pdf([`Boleto do pedido ${order.id}`, digitableLine(order)]), 200, { 'Content-Type': 'application/pdf' })
})
