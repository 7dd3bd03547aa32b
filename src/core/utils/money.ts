// This file doesn't use `Intl.NumberFormat`, because its first use blocks a slow phone for a tenth of a second.

/** "1234567" -> "1.234.567" */
const groupDigits = (digits: string) => digits.replace(/\B(?=(\d{3})+$)/g, '.')

/** 1234.5 -> "R$ 1.234,50". Returns "R$ 0,00" for NaN. */
export function formatMoney(amount: number) {
  const cents = Math.round(amount * 100) || 0 // turns NaN into 0
  const sign = cents < 0 ? '-' : ''
  const digits = String(Math.abs(cents)).padStart(3, '0') // "005" for 5 cents
  return `${sign}R$ ${groupDigits(digits.slice(0, -2))},${digits.slice(-2)}`
}

/** 19.989999 -> 19.99 */
export const roundToCents = (amount: number) => Math.round(amount * 100) / 100

/** 1500 -> "1.500" */
export const formatPoints = (amount: number) => groupDigits(String(Math.trunc(amount) || 0)) // turns NaN into 0

/** Returns the amount of a text such as "R$ 1.234,50", "1234,5" or "12.50". Returns 0 if it isn't a number. */
export function parseMoney(text: string) {
  const amount = text.replace(/R\$|\s/g, '')
  const hasDecimalPoint = /^-?\d+\.\d{1,2}$/.test(amount)
  // "12.50" stays, "1.234,50" becomes "1234.50"
  const amountWithPoint = hasDecimalPoint ? amount : amount.replaceAll('.', '').replace(',', '.')
  return Number(amountWithPoint) || 0
}

/** 150 -> "150.0", 98.9 -> "98.9". For ratings, interest rates and the services that need a decimal point in every number. */
export const formatDecimal = (amount: number) => (Number.isInteger(amount) ? amount.toFixed(1) : String(amount))
