import { expect, test } from 'vitest'
import { findCustomer } from '#sandbox/client/customers'
import { mailbox } from '#sandbox/client/mailbox'
import { sandbox } from '#sandbox/index'
import { changePassword, changePasswordWithKey } from './passwords'
import { sendAccessKey } from './signIn'

const code = 1001
const ana = findCustomer(code)!

const roads: [string, () => Promise<(password: string) => ReturnType<typeof changePassword>>][] = [
  [
    'password',
    async () => {
      const { password: current } = ana
      return password => changePassword(code, current, password)
    },
  ],
  [
    'access key',
    async () => {
      await sendAccessKey(code)
      const [key] = /\d{6}/.exec(mailbox.newest(ana.record.email)!)!
      return password => changePasswordWithKey(code, key, password)
    },
  ],
]

test.each(roads)('changed by %s while every answer is lost: the second try is refused, and is done', async (road, open) => {
  const change = await open()
  const password = `Bancada@77 ${road}`.slice(0, 20)
  sandbox.lose('/cliente/senha')
  expect(await change(password)).toMatchObject({ isDone: false, message: 'Falha ao alterar senha' })
  sandbox.heal()
  expect(await change(password)).toMatchObject({ isDone: true, message: 'Senha alterada com sucesso' })
  expect(await change('Outra@88')).toMatchObject({ isDone: false, message: expect.stringContaining('inválida') })
  expect(ana.password).toBe(password)
})
