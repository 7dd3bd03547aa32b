import { InvalidFormatException } from '#/core/utils/exceptions'

/** What an absent key gives instead of the usual: `undefined` too, where it is asked for. */
type Default<A> = [] | [absent: A]

/** Readers for answers of services and for what the phone has kept: a key that is absent or of another type gives the default. */
export function read(json: unknown) {
  const record = isRecord(json) ? json : {}
  return {
    text<A = string>(key: string, ...absent: Default<A | string>) {
      const value = record[key]
      return typeof value === 'string' ? value : (getDefault(absent, '') as A)
    },
    /** For codes that services send now as a text, now as a number. */
    code(key: string) {
      const value = record[key]
      return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
    },
    /** A number or its text. */
    integer<A = number>(key: string, ...absent: Default<A | number>) {
      const value = toNumber(record[key])
      return Number.isInteger(value) ? value : (getDefault(absent, 0) as A)
    },
    /** A number or its text, with a decimal point or comma. */
    decimal<A = number>(key: string, ...absent: Default<A | number>) {
      const value = toNumber(record[key])
      return Number.isFinite(value) ? value : (getDefault(absent, 0) as A)
    },
    /** A price or a total: 0 when it is absent, but nothing is free because its price can't be read. */
    amount(key: string) {
      const value = toNumber(record[key] ?? 0)
      return required(Number.isFinite(value) ? value : null)
    },
    flag<A = boolean>(key: string, ...absent: Default<A | boolean>) {
      const value = flags.get(String(record[key]).toLowerCase())
      return value ?? (getDefault(absent, false) as A)
    },
    /** Without the entries that lack something `required`. */
    list<T, A = T[]>(key: string, fromJson: (json: unknown) => T, ...absent: Default<A>): T[] | A {
      const value = findList(record[key])
      return value ? readList(value, fromJson) : (getDefault(absent, []) as A)
    },
    /** A record inside this one; none when it is absent. */
    object<T>(key: string, fromJson: (json: unknown) => T): T | undefined {
      const value = record[key]
      return isRecord(value) ? fromJson(value) : undefined
    },
    has: (key: string) => record[key] !== undefined && record[key] !== null,
  }
}

/** For what a record is worthless without: `required(integer('id', null))`. */
export function required<T>(value: T | null) {
  if (value === null) throw new InvalidFormatException('Formato inválido de dados')
  return value
}

/** Reads a list that an answer holds, and leaves out the entries that lack something `required`. */
export function readList<T>(list: unknown[], fromJson: (json: unknown) => T) {
  return list.flatMap(json => {
    try {
      return [fromJson(json)]
    } catch (error) {
      if (error instanceof InvalidFormatException) return []
      throw error
    }
  })
}

export function isRecord(json: unknown): json is Record<string, unknown> {
  return typeof json === 'object' && json !== null && !Array.isArray(json)
}

const getDefault = (absent: Default<unknown>, usual: unknown) => (absent.length ? absent[0] : usual)

/** Services change their minds on how to say yes. */
const flags = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
])

/** "1.234,50" too. */
function toNumber(value: unknown) {
  if (typeof value === 'number') return value
  if (typeof value !== 'string' || !value.trim()) return Number.NaN
  return Number(/^\s*-?[\d.]+,\d+\s*$/.test(value) ? value.replaceAll('.', '').replace(',', '.') : value)
}

/** A list, or the only one of a record that tells beside it which page of the whole it is. */
export function findList(json: unknown): unknown[] | undefined {
  if (Array.isArray(json)) return json
  if (!isRecord(json) || json.response === false) return
  const [list, ...others] = Object.values(json).filter(value => typeof value === 'object' && value !== null)
  return Array.isArray(list) && !others.length ? list : undefined
}
