/*
 * Runs `openDatabase` against SQLite in memory, where databases are told apart by name.
 */
import { expect, test } from 'vitest'
import { openDatabase } from './database'

const open = (name: string) => openDatabase(name, 'CREATE TABLE notes(id INTEGER, note TEXT)')

test('a database is created once and shares no rows with another one', async () => {
  await open('first.db').run('INSERT INTO notes VALUES (?, ?)', [1, "'); DROP TABLE notes; --"])
  expect(await open('first.db').query('SELECT * FROM notes')).toEqual([{ id: 1, note: "'); DROP TABLE notes; --" }])
  expect(await open('second.db').query('SELECT * FROM notes')).toEqual([])
})

test('if creating the tables fails, none of them remains', async () => {
  const broken = openDatabase('third.db', 'CREATE TABLE notes(id INTEGER); CREATE nonsense')
  await expect(broken.query('SELECT id FROM notes')).rejects.toThrow('nonsense')
  // Opens the same name with a table that has a `note` column. If the broken attempt had left its
  // table behind, this query would fail.
  expect(await open('third.db').query('SELECT note FROM notes')).toEqual([])
})
