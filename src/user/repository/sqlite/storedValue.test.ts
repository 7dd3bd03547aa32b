/*
 * Checks that stored values are read back correctly when the copy in `localStorage` is missing,
 * outdated or still being written. Some tests go past `LoginSqlite` and change the table or the
 * copy directly. Only the login is emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { openDatabase } from '#/platform/database'
import { LocationSqlite } from './LocationSqlite'
import { LoginSqlite } from './LoginSqlite'

const login = () => openDatabase('login_db.db', 1, 'CREATE TABLE login(codCliente TEXT)')

beforeEach(() => LoginSqlite.remove())

test('the login keeps one customer, enciphered', async () => {
  expect(await LoginSqlite.read()).toBeUndefined()
  await LoginSqlite.save(1234567)
  await LoginSqlite.save(7654321)
  expect(await LoginSqlite.read()).toBe(7654321)
  const rows = await (await login()).query('SELECT codCliente FROM login')
  expect(rows).toHaveLength(1)
  // Spreads the whole of `localStorage`, so the plain code may not appear under any key.
  expect(JSON.stringify([rows, { ...localStorage }])).not.toContain('7654321')
  await LoginSqlite.remove()
  expect(await LoginSqlite.read()).toBeUndefined()
})

test('a login that does not decipher is none', async () => {
  // Inserted without `save`, so this text was never enciphered.
  await (await login()).run("INSERT INTO login VALUES ('no cipher')")
  localStorage.clear()
  expect(await LoginSqlite.read()).toBeUndefined()
})

test('"no" is an answer, too', async () => {
  // This needs a location that no earlier test has saved. Undefined means no choice, which must
  // stay distinct from a stored false.
  expect(await LocationSqlite.read()).toBeUndefined()
  await LocationSqlite.save(false)
  expect(await LocationSqlite.read()).toBe(false)
})

test('without its copy, or with a writing that was broken off, the database tells the value', async () => {
  await LoginSqlite.save(1)
  localStorage.clear()
  expect(await LoginSqlite.read()).toBe(1)

  const removal = LoginSqlite.remove()
  // Read before the removal ends, while the mark is still there. Putting it back later imitates a
  // removal that was broken off.
  const mark = localStorage.getItem('login_db.db')!
  await removal
  localStorage.setItem('login_db.db', mark)
  expect(await LoginSqlite.read()).toBeUndefined()
})

test('a reading that a writing overtakes does not bring the old value back', async () => {
  await LoginSqlite.save(1)
  localStorage.clear()
  // Not awaited, so that the save overtakes it.
  const early = LoginSqlite.read()
  await LoginSqlite.save(2)
  await early
  expect(await LoginSqlite.read()).toBe(2)
})
