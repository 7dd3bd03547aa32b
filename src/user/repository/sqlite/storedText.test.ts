/*
 * Checks that a customer's code survives interrupted writes, lost copies and a cleared table. The
 * tests compare what `LoginSqlite` reads with the row in the `login` table and the text in
 * `localStorage` under the database's file name. They change the row and the text by hand to
 * imitate a page that was left or a phone that has deleted data.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openDatabase } from '#/platform/database'
import { LoginSqlite } from './LoginSqlite'

const file = 'login_db.db'
const login = () => openDatabase(file, 'CREATE TABLE login(codCliente TEXT)')

beforeEach(() => LoginSqlite.remove())

test('the login keeps one customer, enciphered', async () => {
  await LoginSqlite.save(1234567)
  await LoginSqlite.save(7654321)
  expect(await LoginSqlite.read()).toBe(7654321)
  const rows = await login().query('SELECT codCliente FROM login')
  expect(rows).toHaveLength(1)
  expect(JSON.stringify([rows, localStorage.getItem(file)])).not.toContain('7654321')
  await LoginSqlite.remove()
  expect(await LoginSqlite.read()).toBeUndefined()
})

test('a login that does not decipher is none', async () => {
  // The inner quotes make this valid JSON, so parsing succeeds and only the deciphering fails.
  localStorage.setItem(file, '"no cipher"')
  expect(await LoginSqlite.read()).toBeUndefined()
})

test.each([
  ['a sign-in', () => LoginSqlite.save(2), 2],
  ['a sign-out', () => LoginSqlite.remove(), undefined],
])('%s counts even when the page is left before the database has it', async (_, change, expected) => {
  await LoginSqlite.save(1)
  const before = await login().query('SELECT codCliente FROM login')
  const writing = change()
  // Must be taken before `writing` is awaited: the text still has the mark with the new value
  // behind it, which the finished write replaces.
  const left = localStorage.getItem(file)!
  await writing
  // The database has customer 1 again, so only the mark knows of the change.
  await login().run('INSERT OR REPLACE INTO login(rowid, codCliente) VALUES (1, ?)', [before[0]!.codCliente as string])
  localStorage.setItem(file, left)
  expect(await LoginSqlite.read()).toBe(expected)
  // The read repeats the write in the background. Its end would overwrite the bare `?` set below,
  // which makes the next read ask the database.
  await vi.waitFor(() => expect(localStorage.getItem(file)).not.toMatch(/^\?/))
  localStorage.setItem(file, '?')
  expect(await LoginSqlite.read()).toBe(expected)
})

test('a reading in the middle of a writing finds its value, and leaves it to its end', async () => {
  const writing = LoginSqlite.save(3)
  expect(await LoginSqlite.read()).toBe(3)
  await writing
  expect(localStorage.getItem(file)).not.toMatch(/^\?/)
})

test('a copy that was lost is back at the next start', async () => {
  await LoginSqlite.save(1)
  localStorage.removeItem(file)
  // The read starts a timer of three seconds for the correction, so the fake timers must be on
  // before it.
  vi.useFakeTimers()
  expect(await LoginSqlite.read()).toBeUndefined()
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(async () => expect(await LoginSqlite.read()).toBe(1))
})

// A deleted row lets the copy win, whereas `remove` leaves a row with null, which overrides the
// copy.
test.each([
  ['a phone that has tidied the database away signs nobody out', () => login().run('DELETE FROM login'), 1],
  ['a sign-out that only the database remembers counts', () => LoginSqlite.remove(), undefined],
])('%s', async (_, befall, expected) => {
  await LoginSqlite.save(1)
  const copy = localStorage.getItem(file)!
  await befall()
  localStorage.setItem(file, copy)
  vi.useFakeTimers()
  const onCorrection = vi.fn()
  await LoginSqlite.read(onCorrection)
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(async () => expect(await login().query('SELECT codCliente FROM login')).toHaveLength(1))
  await vi.waitFor(async () => expect(await LoginSqlite.read()).toBe(expected))
  expect(onCorrection).toHaveBeenCalledTimes(expected ? 0 : 1)
})

test('a reading that a writing overtakes does not bring the old value back', async () => {
  await LoginSqlite.save(1)
  localStorage.setItem(file, '?')
  const early = LoginSqlite.read()
  await LoginSqlite.save(2)
  await early
  expect(await LoginSqlite.read()).toBe(2)
})
