import { InvalidFormatException } from '#/core/utils/exceptions'

const invalidFormatMessage = 'Formato inválido de dados'

/**
 * Returns functions that read the fields of a JSON record, from a service or from the phone's storage. If a field is missing or
 * has the wrong type, they return the default: `text('name')` returns an empty text, and `text('name', null)` returns null.
 *
 * Spaces around a text are removed, because some databases fill short values up with them, and `'F '` isn't equal to `'F'`. So
 * trim what a customer has typed before you compare it with a saved text.
 */
export function read(json: unknown) {
  const record = isRecord(json) ? json : {}
  return {
    text<Default = string>(key: string, defaultValue: Default | string = '') {
      const value = record[key]
      return typeof value === 'string' ? value.trim() : defaultValue
    },
    /** Reads a code, which services send as text or as a number, and returns text. Empty if the field is missing. */
    code: (key: string) => toCode(record[key]),
    /** Like `code`, but throws if the field is missing or empty. */
    requiredCode: (key: string) => required(toCode(record[key]) || null),
    /** Accepts text too, such as "12". */
    integer<Default = number>(key: string, defaultValue: Default | number = 0): NoInfer<Default> | number {
      // without `NoInfer`, TypeScript would infer `number | undefined` for `integer('a', integer('b'))`
      return toInteger(record[key]) ?? defaultValue
    },
    /** Like `integer`, but throws if the field is missing. Use it for a field without which the record is useless. */
    requiredInteger: (key: string) => required(toInteger(record[key])),
    /** Accepts text too, such as "12.50" or "12,50". */
    decimal<Default = number>(key: string, defaultValue: Default | number = 0) {
      const value = toNumber(record[key])
      return Number.isFinite(value) ? value : defaultValue
    },
    /**
     * Reads a price or a total. If the field is missing, the amount is 0. If it contains something that isn't a number, this
     * throws, because with an amount of 0 a product would look free.
     */
    amount(key: string) {
      const isMissing = record[key] === undefined || record[key] === null
      if (isMissing) return 0
      const value = toNumber(record[key])
      if (!Number.isFinite(value)) throw new InvalidFormatException(invalidFormatMessage)
      return value
    },
    flag<Default = boolean>(key: string, defaultValue: Default | boolean = false) {
      const text = String(record[key]).toLowerCase()
      return booleanByText.get(text) ?? defaultValue
    },
    /** Leaves out entries without the fields that `fromJson` requires. */
    list<T, Default = T[]>(key: string, fromJson: (json: unknown) => T, defaultValue: Default | T[] = []) {
      const rawEntries = findList(record[key]) // the field may also be a record that contains the list
      return rawEntries ? readUsableEntries(rawEntries, fromJson) : defaultValue
    },
    /** Reads a record inside this one. Returns undefined if it is missing. */
    object<T>(key: string, fromJson: (json: unknown) => T): T | undefined {
      const value = record[key]
      return isRecord(value) ? fromJson(value) : undefined
    },
    has: (key: string) => record[key] !== undefined && record[key] !== null,
  }
}

/**
 * Returns the value of a field, but throws if it is null or undefined: `required(text('name', null))` throws if there is no name.
 * `readUsableEntries` then leaves the record out.
 */
export function required<T>(value: T | null | undefined) {
  if (value === null || value === undefined) throw new InvalidFormatException(invalidFormatMessage)
  return value
}

/** Reads the entries of a list. Leaves out those that can't be used: a required field is missing, or an amount isn't a number. */
export function readUsableEntries<T>(list: unknown[], fromJson: (json: unknown) => T) {
  const entries: T[] = []
  for (const json of list) {
    try {
      entries.push(fromJson(json))
    } catch (error) {
      const isEntryUnusable = error instanceof InvalidFormatException
      if (!isEntryUnusable) throw error
    }
  }
  return entries
}

/** Returns the JSON unchanged. Pass this function as `fromJson` if a part of the JSON is read later, or not at all. */
export const keepUnparsed = (json: unknown) => json

export function isRecord(json: unknown): json is Record<string, unknown> {
  return typeof json === 'object' && json !== null && !Array.isArray(json)
}

const booleanByText = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
])

const toCode = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '')

/** Accepts text with a decimal point ("1234.50") or a decimal comma ("1.234,50"). Returns NaN if there is no number. */
function toNumber(value: unknown) {
  if (typeof value === 'number') return value
  // `Number('')` would be 0
  if (typeof value !== 'string' || !value.trim()) return Number.NaN
  const hasDecimalComma = /^\s*-?[\d.]+,\d+\s*$/.test(value)
  // "1.234,50" becomes "1234.50"
  return Number(hasDecimalComma ? value.replaceAll('.', '').replace(',', '.') : value)
}

function toInteger(value: unknown) {
  const number = toNumber(value)
  return Number.isInteger(number) ? number : undefined // 1.5 isn't rounded
}

/**
 * Finds the list in a JSON value: the value itself, or the only list in a record. Services send the pages of long lists in such
 * records. Returns undefined if there is no list.
 */
export function findList(json: unknown): unknown[] | undefined {
  if (Array.isArray(json)) return json
  if (!isRecord(json)) return undefined
  if (json.response === false) return undefined // the service refuses
  const { validacoes, ...fields } = json // `validacoes` says what is wrong with a request, and never holds the entries
  const lists = Object.values(fields).filter(Array.isArray) // one in `{ conteudo: […], pagina: 1 }`
  const records = Object.values(fields).filter(isRecord)
  // with another list or a record beside the list, it isn't clear where the entries are, so return nothing
  const isClear = lists.length === 1 && !records.length
  return isClear ? lists[0] : undefined
}
