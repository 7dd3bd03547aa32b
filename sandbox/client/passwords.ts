/*
 * Changes a password after one of two proofs: the current password or an access key. Both routes
 * end in `changePassword`, which checks the new password and saves it. The key route decrypts the
 * new password and its repetition first.
 */
import { Hono } from 'hono'
import { decrypt } from './cipher'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'
import { forgetAccessKey, isAccessKey } from './signIn'

export const passwords = new Hono()
  // To only check the current password, the app sends it as the new one too.
  .put('/cliente/senha', async c => {
    const { codCliente, senha, repitaSenha, senhaAntiga } = await c.req.json()
    if (findCustomer(codCliente)?.password !== senhaAntiga) return c.json(refused('Senha atual inválida'))
    return c.json(changePassword(codCliente, senha, repitaSenha))
  })

  .put('/cliente/senha/chave', async c => {
    const { codCliente, chave, senha, repitaSenha } = await c.req.json()
    if (!isAccessKey(codCliente, chave)) return c.json(refused('Chave de acesso inválida.'))
    const outcome = changePassword(codCliente, decrypt(senha, 'login'), decrypt(repitaSenha, 'login'))
    // Only a successful change uses up the key, so after a refused password the customer can try
    // again with the same one.
    if (outcome.results.response) forgetAccessKey(codCliente)
    return c.json(outcome)
  })

function changePassword(code: number, password: string | undefined, repeatedPassword: string | undefined) {
  const customer = findCustomer(code)
  // Both limits are included: "12345" is refused, "123456" passes.
  const isValid = !!password && password.length >= 6 && password.length <= 20
  if (!customer || !isValid) return refused('Senha inválida')
  if (password !== repeatedPassword) return refused('As senhas são diferentes!')
  // This comparison must come before the assignment below. Sending the current password again, as
  // in a mere check, leaves the weak-password flag as it is.
  if (password !== customer.password) customer.record.bitSenhaFraca = false
  customer.password = password
  return accepted(undefined, 'Senha alterada com sucesso')
}
