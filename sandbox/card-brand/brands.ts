/*
 * Looks up the brand of the card number in the path, and reports a refused card as a normal answer
 * with a message.
 */
import { Hono } from 'hono'
import { findCardBrand } from '../checkout/cardChecks'

export const brands = new Hono().get('/:number', c => {
  const { code, paymentId } = findCardBrand(c.req.param('number'))
  const isAccepted = !!code && !!paymentId
  return c.json({
    results: {
      codBandeira: isAccepted ? code : 'SEM_CARTAO',
      idFormaPagamentoVaskor: paymentId ?? 99,
      mensagem: isAccepted ? '' : 'Bandeira não autorizada',
    },
  })
})
