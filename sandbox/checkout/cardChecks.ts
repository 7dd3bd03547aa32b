import { formatIsoDay } from '../clock'

/** Brands by the first digits of the number; the store takes those that have a payment id. */
const brands: [start: RegExp, code: string, paymentId: number | null][] = [
  [/^(5067|6362|6363)/, 'ELO', 6],
  [/^6062/, 'HIPERCARD', 7],
  [/^3[47]/, 'AMEX', 3],
  [/^3[068]/, 'DINERS', 8],
  [/^(5[1-5]|2[2-7])/, 'MASTERCARD', 2],
  [/^4/, 'VISA', 1],
  [/^35/, 'JCB', null],
]

export function findCardBrand(number: string) {
  const [, code, paymentId] = brands.find(([start]) => start.test(number)) ?? []
  return { code, paymentId }
}

/** The last digit of a card number follows from the others. */
export function hasCheckDigit(number: string) {
  const digits = [...number].reverse().map(Number)
  const sum = digits.reduce((total, digit, i) => total + (i % 2 ? (digit * 2 > 9 ? digit * 2 - 9 : digit * 2) : digit), 0)
  return /^\d{13,19}$/.test(number) && sum % 10 === 0
}

/** "05/2031" or "05/31": cards hold to the end of the month. */
export function hasExpired(validity: string) {
  const [, month, year] = /^(\d{1,2})\/(?:20)?(\d\d)$/.exec(validity) ?? []
  return !month || `20${year}-${month.padStart(2, '0')}` < formatIsoDay(Date.now()).slice(0, 7)
}
