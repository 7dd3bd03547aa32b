/*
 * Confirms who a customer is and answers with the customer's code; no session is created here.
 * Access keys are kept in memory between the request that mails one and the request that checks
 * it. The password routes share them through `isAccessKey` and `forgetAccessKey`.
 */
import { randomInt } from 'node:crypto'
import { Hono } from 'hono'
import { decrypt } from './cipher'
import { findByEmail, findCustomer } from './customers'
import { mailbox } from './mailbox'
import { accepted, refused } from './outcomes'
import { redeemToken } from './socialProvider'

interface AccessKey {
  key: string
  endTime: number
  triesLeft: number
}

/**
 * One key per customer code: asking for a new key replaces the old one and restores the five
 * attempts. Codes must be numbers, as a Map doesn't match "1001" with 1001.
 */
const accessKeys = new Map<number, AccessKey>()

/** Checks the access key of an account. A key is valid for ten minutes, and becomes invalid after five wrong attempts. */
export function isAccessKey(code: number, key: unknown) {
  const accessKey = accessKeys.get(code)
  const isInvalid = !accessKey || accessKey.endTime < Date.now() || accessKey.triesLeft <= 0
  if (isInvalid) return false
  // A right key costs no attempt and stays valid, so it can be checked first and then used to
  // change the password. It must be text: the number 123456 doesn't match "123456".
  if (accessKey.key === key) return true
  accessKey.triesLeft--
  return false
}

export const forgetAccessKey = (code: number) => accessKeys.delete(code)

/** Signs customers in with a password, with an access key or with a social account. */
export const signIn = new Hono()
  .post('/cliente/login', async c => {
    const { codCliente, senha } = await c.req.json()
    const customer = findCustomer(codCliente)
    const isPasswordRight = !!customer && decrypt(senha, 'login') === customer.password
    return c.json(isPasswordRight ? accepted({ codCliente }) : refused('Senha inválida.'))
  })

  .post('/cliente/chave-acesso', async c => {
    const customer = findCustomer((await c.req.json()).codCliente)
    if (!customer) return c.json(refused('Cliente não encontrado'))
    // Padding keeps six digits: 42 becomes "000042".
    const key = String(randomInt(1_000_000)).padStart(6, '0')
    accessKeys.set(customer.record.codCliente, { key, endTime: Date.now() + 10 * 60_000, triesLeft: 5 })
    mailbox.send(customer.record.email, `Sua chave de acesso à Torvale é ${key}. Ela vale por 10 minutos.`)
    return c.json(accepted())
  })

  .post('/cliente/chave-acesso/validar', async c => {
    const { codCliente, chave } = await c.req.json()
    return c.json(isAccessKey(codCliente, chave) ? accepted({ codCliente }) : refused('Chave de acesso inválida.'))
  })

  .post('/cliente/login-social', async c => {
    const { provedor, token } = await c.req.json()
    const person = redeemToken(provedor, token)
    if (!person) return c.json(refused('Não foi possível confirmar sua identidade.'))
    const [customer] = findByEmail(person.email)
    // Without an account, the refusal carries the name and e-mail of the person, as the token is
    // already used up and can't be redeemed again.
    return c.json(customer ? accepted({ codCliente: customer.record.codCliente }) : refused('', person))
  })
