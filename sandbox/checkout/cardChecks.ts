import { formatIsoDay } from '../clock'

/** The card brands, recognised by the first digits of a card number. The store accepts only brands with a payment id. */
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

/** Checks a card number: 13 to 19 digits, of which the last must fit the others (the Luhn algorithm). */
export function hasCheckDigit(number: string) {
  const digits = [...number].reverse().map(Number)
  const sum = digits.reduce((total, digit, i) => total + (i % 2 ? doubleDigit(digit) : digit), 0)
  return /^\d{13,19}$/.test(number) && sum % 10 === 0
}

/** Doubles a digit and adds up the digits of the result: 8 gives 16, and so 7. */
const doubleDigit = (digit: number) => (digit > 4 ? digit * 2 - 9 : digit * 2)

/** Reads a date such as "05/2031" or "05/31": the card is valid until the end of that month. An unreadable date has expired. */
export function hasExpired(validity: string) {
  const [, month, year] = /^(\d{1,2})\/(?:20)?(\d\d)$/.exec(validity) ?? []
  return !month || `20${year}-${month.padStart(2, '0')}` < formatIsoDay(Date.now()).slice(0, 7)
}
