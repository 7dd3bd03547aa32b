import { InvalidFormatException } from '#/core/utils/exceptions'

/** An optional last argument. It is an array so that `undefined` can be a default too. */
type Default<D> = [] | [defaultValue: D]

/**
 * Returns functions that read the fields of a JSON record, from a service or from the phone's storage. If a field is missing or
 * has another type, they return the default.
 */
export function read(json: unknown) {
  const record = isRecord(json) ? json : {}
  return {
    text<D = string>(key: string, ...defaultValue: Default<D | string>) {
      const value = record[key]
      return typeof value === 'string' ? value : (getDefault(defaultValue, '') as D)
    },
    /** Reads a code, which services send as text or as a number, and returns text. */
    code(key: string) {
      const value = record[key]
      return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
    },
    /** Accepts text too, such as "12". */
    integer<D = number>(key: string, ...defaultValue: Default<D | number>) {
      const value = toNumber(record[key])
      return Number.isInteger(value) ? value : (getDefault(defaultValue, 0) as D)
    },
    /** Accepts text too, such as "12.50" or "12,50". */
    decimal<D = number>(key: string, ...defaultValue: Default<D | number>) {
      const value = toNumber(record[key])
      return Number.isFinite(value) ? value : (getDefault(defaultValue, 0) as D)
    },
    /** Reads a price or a total. A missing one is 0. Throws if it isn't a number, otherwise the product would look free. */
    amount(key: string) {
      const value = toNumber(record[key] ?? 0)
      return required(Number.isFinite(value) ? value : null)
    },
    flag<D = boolean>(key: string, ...defaultValue: Default<D | boolean>) {
      const value = flags.get(String(record[key]).toLowerCase())
      return value ?? (getDefault(defaultValue, false) as D)
    },
    /** Leaves out entries without a `required` field. */
    list<T, D = T[]>(key: string, fromJson: (json: unknown) => T, ...defaultValue: Default<D>): T[] | D {
      const value = findList(record[key])
      return value ? readList(value, fromJson) : (getDefault(defaultValue, []) as D)
    },
    /** Reads a record inside this one. Returns undefined if it is missing. */
    object<T>(key: string, fromJson: (json: unknown) => T): T | undefined {
      const value = record[key]
      return isRecord(value) ? fromJson(value) : undefined
    },
    has: (key: string) => record[key] !== undefined && record[key] !== null,
  }
}

/** Throws if a field is missing without which the record is useless: `required(integer('id', null))`. */
export function required<T>(value: T | null) {
  if (value === null) throw new InvalidFormatException('Formato inválido de dados')
  return value
}

/** Reads the entries of a list. Leaves out those without a `required` field. */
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

const getDefault = (defaultValue: Default<unknown>, usualDefault: unknown) =>
  defaultValue.length ? defaultValue[0] : usualDefault

/** All the ways in which services send yes and no. */
const flags = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
])

/** Accepts text with a decimal point ("1234.50") or a decimal comma ("1.234,50"). Returns NaN if there is no number. */
function toNumber(value: unknown) {
  if (typeof value === 'number') return value
  if (typeof value !== 'string' || !value.trim()) return Number.NaN
  const hasDecimalComma = /^\s*-?[\d.]+,\d+\s*$/.test(value)
  return Number(hasDecimalComma ? value.replaceAll('.', '').replace(',', '.') : value)
}

/**
 * Returns a list, or the list inside a page of it, such as `{ conteudo: […], pagina: 1 }`. Returns undefined for a refusal
 * (`response: false`), and if the record holds any other list or record.
 */
export function findList(json: unknown): unknown[] | undefined {
  if (Array.isArray(json)) return json
  if (!isRecord(json) || json.response === false) return
  const [list, ...others] = Object.values(json).filter(value => typeof value === 'object' && value !== null)
  return Array.isArray(list) && !others.length ? list : undefined
}
