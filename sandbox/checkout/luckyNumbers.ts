import { Hono } from 'hono'
import { findCustomer } from '../client/customers'
import { orders } from './orders'

const REAIS_PER_NUMBER = 250

const countFor = (amount: number) => Math.floor(amount / REAIS_PER_NUMBER)

/** Numbers of the prize draw: what an order would earn, and what the paid ones have earned. */
export const luckyNumbers = new Hono()
  .get('/promocoes/numeros-da-sorte', c =>
    c.json({ results: { qtdNumerosDaSorte: countFor(Number(c.req.query('valorTotal'))) } }),
  )

  .get('/pedido/numeros-da-sorte/cliente/:customer', c => {
    const code = Number(c.req.param('customer'))
    if (!findCustomer(code)) return c.json({ message: 'Cliente não encontrado' }, 404)
    const earning = orders.filter(({ customer, state, total }) => customer === code && state === 'paid' && countFor(total))
    return c.json({
      results: earning.map(({ id, total }) => ({
        codPedido: id,
        numerosDaSorte: Array.from({ length: countFor(total) }, (_, i) => {
          const element = String((id * 7919 + i * 104_729) % 100_000).padStart(5, '0')
          // some are written with a dash
          return `${id % 6}${i % 2 ? '-' : ''}${element}`
        }),
      })),
    })
  })
