import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')

/** Lets customers join and leave the affiliates, who earn money with the links that they share. */
export const membership = new Hono()
  .post('/cliente/vincular-filiado', async c => {
    const { codCliente, vincular } = await c.req.json()
    const record = findCustomer(Number(codCliente))?.record
    if (!record) return c.json(noCustomer)
    record.parceiroAtivo = vincular === true
    // customers who join again keep their code, so that their earlier links still work
    if (vincular) record.codParceiroAfiliado ||= `PARCEIRO${record.codCliente}`
    return c.json(accepted())
  })

  .put('/cliente/privacidade/afiliado', async c => c.json(setTerms((await c.req.json()).codCliente, true)))
  .put('/cliente/:code/remover-aceite-filiado', c => c.json(setTerms(c.req.param('code'), false)))

function setTerms(code: string, areAccepted: boolean) {
  const customer = findCustomer(Number(code))
  if (!customer) return noCustomer
  customer.privacy.termoAceiteAfiliados = areAccepted
  return accepted()
}
