/*
 * Checks and stores the name and CPF that a customer wants on invoices, replacing earlier invoice
 * data as a whole.
 */
import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

/** Saves the name and the CPF for a customer's invoices. */
export const invoiceData = new Hono().put('/cliente/notafiscal', async c => {
  const { codCliente, nome, cpf, ...rest } = await c.req.json()
  const customer = findCustomer(codCliente)
  if (!customer) return c.json(refused('Cliente não encontrado'), 404)
  // Eleven digits that aren't all the same: 11111111111 is refused.
  const isCpfValid = /^\d{11}$/.test(cpf) && !/^(\d)\1+$/.test(cpf)
  if (!nome || !isCpfValid) return c.json(refused('Nome ou CPF inválido'))
  customer.record.notaFiscal = { nome, cpf, ...rest }
  // Only fills a gap: an existing document is never overwritten.
  if (!customer.record.cpfCnpj) customer.record.cpfCnpj = cpf
  return c.json(accepted())
})
