/*
 * Changes the password of one sandbox customer while the answers get lost, then tries again
 * through the same function. The retry has to use that function, because it knows the earlier
 * tries and can find out which new password is already in force.
 */
import { expect, test } from 'vitest'
import { changePasswordWithKey } from '#/user/repository/passwords'
import { sendAccessKey } from '#/user/repository/signIn'
import { findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { sandbox } from '#sandbox/index'
import { preparePasswordChange } from './preparePasswordChange'

const code = 1001
const ana = findCustomer(code)!

async function byKey() {
  await sendAccessKey(code)
  const [key] = /\d{6}/.exec(mailbox.newest(ana.record.email)!)!
  const change = preparePasswordChange(code, changePasswordWithKey)
  return (password: string) => change(key, password)
}

async function byPassword() {
  // Read when the case starts, since an earlier case may have changed the password.
  const { password: current } = ana
  const change = preparePasswordChange(code)
  return (password: string) => change(current, password)
}

test.each([
  ['password', byPassword, 'Bancada@77', 'Bancada@77'],
  ['password', byPassword, 'Bancada@78', 'Bancada@79'],
  ['access key', byKey, 'Bancada@80', 'Bancada@80'],
  ['access key', byKey, 'Bancada@81', 'Bancada@82'],
])('by %s, while every answer is lost: the next try has the last word', async (_, open, first, later) => {
  const change = await open()
  sandbox.lose('/cliente/senha')
  expect(await change(first)).toMatchObject({ isDone: false, message: 'Falha ao alterar senha' })
  expect(ana.password).toBe(first)
  sandbox.heal()
  // With 'Bancada@78' and then 'Bancada@79', the first is found to be current and serves as proof
  // for the second, as the original proof no longer works.
  expect(await change(later)).toMatchObject({ isDone: true, message: 'Senha alterada com sucesso' })
  expect(ana.password).toBe(later)
  // what is done is forgotten: the old proof opens nothing any more
  expect(await change('Outra@88')).toMatchObject({ isDone: false, message: expect.stringContaining('inválida') })
  expect(ana.password).toBe(later)
})
