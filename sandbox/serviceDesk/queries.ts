import { Hono } from 'hono'
import { incidents } from './incidents'
import { ticketProducts } from './products'

type Row = Record<string, unknown>

const tables: Record<string, () => object[]> = {
  incidents: () => incidents,
  'co.produtos': () => ticketProducts,
}

/** Answers queries about tickets. Only knows the part of the service desk's query language that the app uses. */
export const queryCalls = new Hono().get('/queryResults/', c => {
  const result = runQuery(c.req.query('query') ?? '')
  return result ? c.json({ items: [result] }) : c.json({ title: 'Bad Request' }, 400)
})

/** Runs a query such as "Select Incidents.id from Incidents where Incidents.category = 7". Undefined if it is invalid. */
function runQuery(statement: string) {
  const [, columnList = '', table = '', where = ''] = /^select (.+?) from ([\w.]+) where (.+)$/i.exec(statement.trim()) ?? []
  const records = tables[table.toLowerCase()]?.()
  const conditions = parseConditions(where)
  if (!records || !conditions) return

  const removeTable = (path: string) =>
    path.toLowerCase().startsWith(`${table.toLowerCase()}.`) ? path.slice(table.length + 1) : path
  const columns = columnList.split(',').map(column => {
    const [, path = '', alias] = /^\s*(\S+)(?: as (\w+))?\s*$/i.exec(column) ?? []
    return { path: removeTable(path), name: alias ?? path.split('.').at(-1)! }
  })
  const matches = records.filter(record =>
    conditions.every(({ path, value }) => isSameValue(getValue(record, removeTable(path)), value)),
  ) as Row[]

  // if the columns belong to a list inside the tickets, such as the messages, each entry of the list becomes a row
  const list = columns[0]!.path.split('.')[0]!
  const hasList = records.some(record => Array.isArray(getValue(record, list)))
  const rows = hasList ? matches.flatMap(record => getValue(record, list) as Row[]) : matches
  const removeList = (path: string) => (hasList ? path.slice(list.length + 1) : path)
  const isWholeRow = removeList(columns[0]!.path) === '*'
  const names = isWholeRow ? Object.keys(rows[0] ?? {}) : columns.map(({ name }) => name)
  const paths = isWholeRow ? names : columns.map(({ path }) => removeList(path))
  return { tableName: table, columnNames: names, rows: rows.map(row => paths.map(path => getValue(row, path) ?? null)) }
}

/** Parses conditions such as `a.b = 7 and c = 'text' and d IS NULL`. Returns undefined if one of them is invalid. */
function parseConditions(where: string) {
  const condition = /\s*([\w.]+)(?:\s*=\s*(?:'((?:[^'\\]|\\.|'')*)'|([\w-]+))|\s+(is null))\s*(?:and\b|$)/iy
  const conditions: { path: string; value: string | null }[] = []
  while (condition.lastIndex < where.length) {
    const [, path, text, number, isNull] = condition.exec(where) ?? []
    if (!path) return
    conditions.push({ path, value: isNull ? null : (number ?? unescapeText(text!)) })
  }
  return conditions
}

/** Inside a text, \' and '' both mean an apostrophe. */
const unescapeText = (text: string) => text.replace(/\\(.)|''/g, (_, character) => character ?? "'")

/** Reads a field by a path such as "primaryContact.contact". Capitals don't matter in the path. */
const getValue = (record: unknown, path: string): unknown =>
  path.split('.').reduce<unknown>((value, name) => {
    const entry = Object.entries(value ?? {}).find(([key]) => key.toLowerCase() === name.toLowerCase())
    return entry?.[1]
  }, record)

/** Compares a record by its id, and any other value as text. */
function isSameValue(value: unknown, expected: string | null) {
  const plainValue = typeof value === 'object' && value ? (value as { id?: unknown }).id : value
  return expected === null ? plainValue == null : String(plainValue) === expected
}
