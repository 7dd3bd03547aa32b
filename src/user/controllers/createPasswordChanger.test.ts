/*
 * Changes a password while the answer gets lost, then tries again with the same or another new
 * password. Each helper returns a function that repeats the same old password or access key, as a
 * customer would who saw only an error. The stored password is checked after every step, because
 * the first try does take effect despite its failure message.
 */
import { expect, test } from 'vitest'
import { changePasswordWithKey } from '#/user/repository/passwords'
import { sendAccessKey } from '#/user/repository/signIn'
import { findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { sandbox } from '#sandbox/index'
import { createPasswordChanger } from './createPasswordChanger'

const code = 1001
const ana = findCustomer(code)!

async function prepareChangeWithKey() {
  await sendAccessKey(code)
  const [key] = /\d{6}/.exec(mailbox.newest(ana.record.email)!)!
  const change = createPasswordChanger(code, changePasswordWithKey)
  return (password: string) => change(key, password)
}

async function prepareChangeWithPassword() {
  // Copies the password before any change, so the second try still sends the old one, which the
  // service would no longer accept.
  const { password: current } = ana
  const change = createPasswordChanger(code)
  return (password: string) => change(current, password)
}

// The customer isn't reset between rows, so each row uses new passwords of its own. Rows with two
// different passwords need a real second change, starting from the one that the first try has
// saved.
test.each([
  ['password', prepareChangeWithPassword, 'Bancada@77', 'Bancada@77'],
  ['password', prepareChangeWithPassword, 'Bancada@78', 'Bancada@79'],
  ['access key', prepareChangeWithKey, 'Bancada@80', 'Bancada@80'],
  ['access key', prepareChangeWithKey, 'Bancada@81', 'Bancada@82'],
])('with a %s: after a lost answer, the next try still changes the password', async (_, prepareChange, first, later) => {
  const change = await prepareChange()
  sandbox.lose('/cliente/senha')
  expect(await change(first)).toMatchObject({ isDone: false, message: 'Falha ao alterar senha' })
  expect(ana.password).toBe(first)
  sandbox.heal()
  expect(await change(later)).toMatchObject({ isDone: true, message: 'Senha alterada com sucesso' })
  expect(ana.password).toBe(later)
  // after a success the earlier tries are forgotten, so the old password or key is refused
  expect(await change('Outra@88')).toMatchObject({ isDone: false, message: expect.stringContaining('inválida') })
  expect(ana.password).toBe(later)
})
