/*
 * Changes the record of an existing customer in place, so other routes see the new values at once.
 * Each route makes its checks before its first write, and a refused request therefore leaves the
 * record as it was.
 */
import { Hono } from 'hono'
import { findByDocument, findByEmail, findCustomer, isEmail } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')

/** Changes a customer's name, document, telephone and e-mail. */
export const personalData = new Hono()
  .put('/cliente/v2', async c => {
    const { codCliente, nomeRazaoSocial, nomeComprador, documento, tipoPessoa, ddd, telefone } = await c.req.json()
    const record = findCustomer(codCliente)?.record
    // The second test matters if the customer is unknown and the request has no `tipoPessoa`: both
    // sides are then undefined, and the first test finds no difference.
    if (record?.tipoPessoa !== tipoPessoa || !record) return c.json(noCustomer)
    // A company account can change only its buyer's name here; `nomeRazaoSocial` in the request is
    // ignored.
    const name = tipoPessoa === 'F' ? nomeRazaoSocial : nomeComprador
    if (!name) return c.json(refused('Informe o nome.'))
    const isPhoneValid = /^\d\d$/.test(ddd) && /^\d{8,9}$/.test(telefone)
    if (!isPhoneValid) return c.json(refused('Telefone inválido.'))
    if (documento && documento !== record.cpfCnpj) {
      // a customer can add a missing CPF, but never change it
      if (record.cpfCnpj || !/^\d{11}$/.test(documento)) return c.json(refused('CPF inválido.'))
      if (findByDocument(documento).length) return c.json(refused('Já existe este CPF cadastrado.'))
      record.cpfCnpj = documento
    }
    Object.assign(record, tipoPessoa === 'F' ? { nomeRazaoSocial: name } : { nomeComprador: name }, { ddd, telefone })
    return c.json(accepted(undefined, 'Dados alterados com sucesso'))
  })

  .put('/cliente/email/v2', async c => {
    const { codCliente, email } = await c.req.json()
    const customer = findCustomer(codCliente)
    if (!customer) return c.json(noCustomer)
    if (!isEmail(email)) return c.json(refused('E-mail inválido.'))
    // The customer's own account doesn't count as a duplicate, only another one with this e-mail.
    if (findByEmail(email).some(owner => owner !== customer)) return c.json(refused('Já existe este e-mail cadastrado.'))
    customer.record.email = email
    return c.json(accepted(undefined, 'E-mail alterado com sucesso'))
  })
