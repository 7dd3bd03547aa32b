/*
 * Looks up accounts by e-mail or document and registers new ones. Both searches return the same
 * short form of the records, while registration decrypts the password, runs its checks in a fixed
 * order and stores the account through `addCustomer` only if all of them pass.
 */
import { Hono } from 'hono'
import { decrypt } from './cipher'
import { addCustomer, type Customer, findByDocument, findByEmail } from './customers'
import { accepted, refused } from './outcomes'

/** Finds accounts by e-mail or document, and creates accounts. */
export const accounts = new Hono()
  .post('/cliente/email', async c => c.json(toAccountsJson(findByEmail((await c.req.json()).email))))
  .post('/cliente/documento', async c => c.json(toAccountsJson(findByDocument((await c.req.json()).documento))))

  .post('/cliente/v2', async c => {
    const { tipoPessoa, nomeRazaoSocial, nomeComprador, documento, email, ddd, telefone, senha } = await c.req.json()
    const password = decrypt(senha, 'login')
    // This check must come before the searches below, which call text methods on the e-mail and
    // the document and would throw if one were missing.
    const isComplete = [nomeRazaoSocial, documento, email, ddd, telefone].every(Boolean)
    if (!isComplete) return c.json(refused('Preencha todos os campos.'))
    // `decrypt` returns undefined for text that it can't decrypt, which is refused like a password
    // that is too short: five characters fail, six pass.
    if (!password || password.length < 6) return c.json(refused('Senha inválida.'))
    if (findByEmail(email).length) return c.json(refused('Já existe este e-mail cadastrado.'))
    if (findByDocument(documento).length)
      return c.json(refused(`Já existe este ${tipoPessoa === 'F' ? 'CPF' : 'CNPJ'} cadastrado.`))
    const record = { tipoPessoa, nomeRazaoSocial, nomeComprador, cpfCnpj: documento, email, ddd, telefone }
    const customer = addCustomer(record, password)
    return c.json(accepted({ codCliente: customer.record.codCliente }, 'Conta criada com sucesso'))
  })

/** Returns an object without `results` if there is no account, like the real service. */
function toAccountsJson(customers: Customer[]) {
  const results = customers.map(({ record }) => ({
    codCliente: record.codCliente,
    nome: record.nomeRazaoSocial,
    email: record.email,
    tipoPessoa: record.tipoPessoa,
  }))
  return results.length ? { results } : {}
}
