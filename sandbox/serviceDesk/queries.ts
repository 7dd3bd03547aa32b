import { Hono } from 'hono'
import { incidents } from './incidents'
import { ticketProducts } from './products'

type Row = Record<string, unknown>

const tables: Record<string, () => object[]> = {
  incidents: () => incidents,
  'co.produtos': () => ticketProducts,
}

/** Speaks as much of the desk's query language as customers' tickets need. */
export const queryCalls = new Hono().get('/queryResults/', c => {
  const answer = select(c.req.query('query') ?? '')
  return answer ? c.json({ items: [answer] }) : c.json({ title: 'Bad Request' }, 400)
})

/** None for a statement that the desk doesn't understand. */
function select(statement: string) {
  const [, what = '', table = '', where = ''] = /^select (.+?) from ([\w.]+) where (.+)$/i.exec(statement.trim()) ?? []
  const records = tables[table.toLowerCase()]?.()
  const conditions = conditionsOf(where)
  if (!records || !conditions) return

  const inside = (path: string) =>
    path.toLowerCase().startsWith(`${table.toLowerCase()}.`) ? path.slice(table.length + 1) : path
  const columns = what.split(',').map(column => {
    const [, path = '', alias] = /^\s*(\S+)(?: as (\w+))?\s*$/i.exec(column) ?? []
    return { path: inside(path), name: alias ?? path.split('.').at(-1)! }
  })
  const found = records.filter(record =>
    conditions.every(({ path, value }) => sameAs(valueAt(record, inside(path)), value)),
  ) as Row[]

  // messages and files give a row each
  const list = columns[0]!.path.split('.')[0]!
  const hasList = records.some(record => Array.isArray(valueAt(record, list)))
  const rows = hasList ? found.flatMap(record => valueAt(record, list) as Row[]) : found
  const short = (path: string) => (hasList ? path.slice(list.length + 1) : path)
  const isAll = short(columns[0]!.path) === '*'
  const names = isAll ? Object.keys(rows[0] ?? {}) : columns.map(({ name }) => name)
  const paths = isAll ? names : columns.map(({ path }) => short(path))
  return { tableName: table, columnNames: names, rows: rows.map(row => paths.map(path => valueAt(row, path) ?? null)) }
}

/** `a.b = 7 and c = 'text' and d IS NULL` */
function conditionsOf(where: string) {
  const condition = /\s*([\w.]+)(?:\s*=\s*(?:'((?:[^'\\]|\\.|'')*)'|([\w-]+))|\s+(is null))\s*(?:and\b|$)/iy
  const found: { path: string; value: string | null }[] = []
  while (condition.lastIndex < where.length) {
    const [, path, text, number, isNull] = condition.exec(where) ?? []
    if (!path) return
    found.push({ path, value: isNull ? null : (number ?? text!.replace(/\\(.)|''/g, (_, character) => character ?? "'")) })
  }
  return found
}

/** Names are written in any case. */
const valueAt = (record: unknown, path: string): unknown =>
  path.split('.').reduce<unknown>((value, name) => {
    const entry = Object.entries(value ?? {}).find(([key]) => key.toLowerCase() === name.toLowerCase())
    return entry?.[1]
  }, record)

/** A record stands for its id. */
function sameAs(value: unknown, wanted: string | null) {
  const plain = typeof value === 'object' && value ? (value as { id?: unknown }).id : value
  return wanted === null ? plain == null : String(plain) === wanted
}
