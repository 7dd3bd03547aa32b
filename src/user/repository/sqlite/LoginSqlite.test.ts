import { beforeEach, expect, test } from 'vitest'
import { openDatabase } from '#/platform/database'
import { durableStorage } from '#/platform/durableStorage'
import { LoginSqlite } from './LoginSqlite'

const login = openDatabase('login_db.db', '')

beforeEach(async () => {
  localStorage.clear()
  await LoginSqlite.remove()
})

test('the phone keeps the code of one customer, enciphered, and nothing of it after they have left', async () => {
  await LoginSqlite.save(1234567)
  await LoginSqlite.save(7654321)
  expect(await LoginSqlite.read()).toBe(7654321)
  const rows = await login.query('SELECT codCliente FROM login')
  expect(rows).toEqual([{ codCliente: durableStorage.get('login') }])
  expect(JSON.stringify([rows, { ...localStorage }])).not.toContain('7654321')

  // the whole file, with its free room
  const content = async () => JSON.stringify(await login.query('SELECT hex(data) FROM sqlite_dbpage'))
  const trace = Buffer.from(String(rows[0]!.codCliente).slice(-12)).toString('hex').toUpperCase()
  expect(await content()).toContain(trace)
  await LoginSqlite.remove()
  expect(await content()).not.toContain(trace)
})

test.each([
  ['the customer of the database is signed in', () => undefined, 1],
  ['but a sign-in that comes meanwhile counts', () => LoginSqlite.save(2), 2],
  ['but a sign-out that comes meanwhile counts', () => durableStorage.set('login', ''), undefined],
])('if the phone has lost its notes, %s', async (_, befall, expected) => {
  await LoginSqlite.save(1)
  localStorage.clear()
  const reading = LoginSqlite.read()
  await befall()
  expect(await reading).toBe(expected)
  expect(await LoginSqlite.read()).toBe(expected)
})

test('a code that can’t be deciphered is nobody’s', async () => {
  durableStorage.set('login', 'no cipher')
  expect(await LoginSqlite.read()).toBeUndefined()
})
