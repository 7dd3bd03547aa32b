import { Hono } from 'hono'
import { findCustomer } from '../client/customers'
import { orders } from './orders'

/** A customer earns one number for each 250 reais of an order. */
const countLuckyNumbers = (amount: number) => Math.floor(amount / 250)

/** The numbers with which customers take part in the prize draw: those that a cart would earn, and those of paid orders. */
export const luckyNumbers = new Hono()
  .get('/promocoes/numeros-da-sorte', c =>
    c.json({ results: { qtdNumerosDaSorte: countLuckyNumbers(Number(c.req.query('valorTotal'))) } }),
  )

  .get('/pedido/numeros-da-sorte/cliente/:customer', c => {
    const code = Number(c.req.param('customer'))
    if (!findCustomer(code)) return c.json({ message: 'Cliente não encontrado' }, 404)
    const earningOrders = orders.filter(
      ({ customer, state, total }) => customer === code && state === 'paid' && countLuckyNumbers(total),
    )
    return c.json({
      results: earningOrders.map(({ id, total }) => ({
        codPedido: id,
        numerosDaSorte: Array.from({ length: countLuckyNumbers(total) }, (_, i) => buildLuckyNumber(id, i)),
      })),
    })
  })

/** Returns a series and five digits. Every second number has a dash in between, because the app must accept both forms. */
function buildLuckyNumber(order: number, index: number) {
  const series = order % 6
  const digits = String((order * 7919 + index * 104_729) % 100_000).padStart(5, '0')
  return index % 2 ? `${series}-${digits}` : `${series}${digits}`
}
