import { InvalidFormatException } from '#/core/utils/exceptions'

/** Readers for answers of services: a key that is absent or of another type gives the default. */
export function read(json: unknown) {
  const record = isRecord(json) ? json : {}
  return {
    text<A = string>(key: string, absent: A | string = '') {
      const value = record[key]
      return typeof value === 'string' ? value : (absent as A)
    },
    /** For codes that services send now as a text, now as a number. */
    code(key: string) {
      const value = record[key]
      return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
    },
    /** A number or its text. */
    integer<A = number>(key: string, absent: A | number = 0) {
      const value = numberOf(record[key])
      return Number.isInteger(value) ? value : (absent as A)
    },
    /** A number or its text, with a decimal point. */
    decimal<A = number>(key: string, absent: A | number = 0) {
      const value = numberOf(record[key])
      return Number.isFinite(value) ? value : (absent as A)
    },
    flag<A = boolean>(key: string, absent: A | boolean = false) {
      const value = record[key]
      return typeof value === 'boolean' ? value : (absent as A)
    },
    /** Without the entries that lack something `required`. */
    list<T>(key: string, fromJson: (json: unknown) => T): T[] {
      const value = record[key]
      return Array.isArray(value) ? readAll(value, fromJson) : []
    },
    /** A record inside this one; none when it is absent. */
    inner<T>(key: string, fromJson: (json: unknown) => T): T | undefined {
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
export function readAll<T>(list: unknown[], fromJson: (json: unknown) => T) {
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

const numberOf = (value: unknown) =>
  typeof value === 'number' ? value : typeof value === 'string' && value.trim() ? Number(value) : Number.NaN
