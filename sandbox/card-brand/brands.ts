import { Hono } from 'hono'
import { findCardBrand } from '../checkout/cardChecks'

export const brands = new Hono().get('/:number', c => {
  const { code, paymentId } = findCardBrand(c.req.param('number'))
  const isTaken = !!code && !!paymentId
  return c.json({
    results: {
      codBandeira: isTaken ? code : 'SEM_CARTAO',
      idFormaPagamentoVaskor: paymentId ?? 99,
      mensagem: isTaken ? '' : 'Bandeira não autorizada',
    },
  })
})
