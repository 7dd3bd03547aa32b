import { Hono } from 'hono'
import { decrypt } from './cipher'
import { addCustomer, type Customer, findByDocument, findByEmail } from './customers'
import { accepted, refused } from './outcomes'

/** Looking for an account, and opening one. */
export const accounts = new Hono()
  .post('/cliente/email', async c => c.json(found(findByEmail((await c.req.json()).email))))
  .post('/cliente/documento', async c => c.json(found(findByDocument((await c.req.json()).documento))))

  .post('/cliente/v2', async c => {
    const { tipoPessoa, nomeRazaoSocial, nomeComprador, documento, email, ddd, telefone, senha } = await c.req.json()
    const password = decrypt(senha, 'login')
    if (![nomeRazaoSocial, documento, email, ddd, telefone].every(Boolean)) return c.json(refused('Preencha todos os campos.'))
    if (!password || password.length < 6) return c.json(refused('Senha inválida.'))
    if (findByEmail(email).length) return c.json(refused('Já existe este e-mail cadastrado.'))
    if (findByDocument(documento).length)
      return c.json(refused(`Já existe este ${tipoPessoa === 'F' ? 'CPF' : 'CNPJ'} cadastrado.`))
    const record = { tipoPessoa, nomeRazaoSocial, nomeComprador, cpfCnpj: documento, email, ddd, telefone }
    const customer = addCustomer(record, password)
    return c.json(accepted({ codCliente: customer.record.codCliente }, 'Conta criada com sucesso'))
  })

/** Without any account there are no `results`. */
function found(customers: Customer[]) {
  const results = customers.map(({ record }) => ({
    codCliente: record.codCliente,
    nome: record.nomeRazaoSocial,
    email: record.email,
    tipoPessoa: record.tipoPessoa,
  }))
  return results.length ? { results } : {}
}
