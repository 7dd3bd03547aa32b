/*
 * Answers a request for financing without storing it.
 */
import { Hono } from 'hono'
import { findProduct } from '../catalogue'

export const financing = new Hono().post('/financiamento/bndes/email', async c => {
  const { codProduto, email, nome, telefone } = await c.req.json()
  const response = !!findProduct(codProduto)?.eligibleBndes && !!email && !!nome && !!telefone
  // The status is 201 even after a refusal; only `response` tells them apart.
  return c.json({ results: { response } }, 201)
})
