/*
 * Checks the two places that hold the signed-in customer's code: the durable storage and a
 * database row, which takes over when the local storage is gone. Both hold the same encrypted
 * text.
 */
import { beforeEach, expect, test } from 'vitest'
import { openDatabase } from '#/platform/database'
import { durableStorage } from '#/platform/durableStorage'
import { LoginSqlite } from './LoginSqlite'

const login = openDatabase('login_db.db', '')

beforeEach(async () => {
  localStorage.clear()
  await LoginSqlite.remove()
})

test('the phone stores the encrypted code of one customer, and no trace of it after they have signed out', async () => {
  await LoginSqlite.save(1234567)
  await LoginSqlite.save(7654321)
  expect(await LoginSqlite.readCustomerCode()).toBe(7654321)
  const rows = await login.query('SELECT codCliente FROM login')
  expect(rows).toEqual([{ codCliente: durableStorage.get('login') }])
  expect(JSON.stringify([rows, { ...localStorage }])).not.toContain('7654321')

  // the whole database file, which may still contain deleted rows
  const content = async () => JSON.stringify(await login.query('SELECT hex(data) FROM sqlite_dbpage'))
  // `hex()` in SQLite returns capital letters, so the trace needs them too.
  const trace = Buffer.from(String(rows[0]!.codCliente).slice(-12)).toString('hex').toUpperCase()
  // Proves that the search can find the trace at all. Otherwise its absence after `remove` would
  // mean nothing.
  expect(await content()).toContain(trace)
  await LoginSqlite.remove()
  expect(await content()).not.toContain(trace)
})

test.each([
  ['the customer in the database is signed in', () => undefined, 1],
  ['a customer who signs in meanwhile stays signed in', () => LoginSqlite.save(2), 2],
  ['a customer who signs out meanwhile stays signed out', () => durableStorage.set('login', ''), undefined],
])('if the phone has deleted the local storage, %s', async (_, changeLogin, expected) => {
  await LoginSqlite.save(1)
  localStorage.clear()
  // Not awaited, so that the change below happens while the reading is still under way.
  const reading = LoginSqlite.readCustomerCode()
  await changeLogin()
  expect(await reading).toBe(expected)
  // The second reading shows that the first one hasn't written the old code 1 back over the
  // customer's change.
  expect(await LoginSqlite.readCustomerCode()).toBe(expected)
})

test('nobody is signed in if the stored code can’t be decrypted', async () => {
  durableStorage.set('login', 'not encrypted')
  expect(await LoginSqlite.readCustomerCode()).toBeUndefined()
})
