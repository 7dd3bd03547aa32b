// This file doesn't use `Intl.NumberFormat`, because its first use blocks a slow phone for a tenth of a second.

/** -1234567 -> "1.234.567" */
const groupDigits = (number: number) => String(Math.abs(number)).replace(/\B(?=(\d{3})+$)/g, '.')
const getSign = (number: number) => (number < 0 ? '-' : '')

/** 1234.5 -> "R$ 1.234,50". Returns "R$ 0,00" for NaN. */
export function formatMoney(amount: number) {
  const cents = Math.round(amount * 100) || 0 // turns NaN and -0 into 0
  const decimals = String(Math.abs(cents % 100)).padStart(2, '0')
  return `${getSign(cents)}R$ ${groupDigits(Math.trunc(cents / 100))},${decimals}`
}

/** 1500 -> "1.500" */
export function formatPoints(amount: number) {
  const number = Math.trunc(amount) || 0 // turns NaN into 0
  return getSign(number) + groupDigits(number)
}

/** Returns the amount of a text such as "R$ 1.234,50", "1234,5" or "12.50". Returns 0 if it isn't a number. */
export function parseMoney(text: string) {
  const amount = text.replace(/R\$|\s/g, '')
  const hasDecimalPoint = /^-?\d+\.\d{1,2}$/.test(amount)
  // "12.50" stays, "1.234,50" becomes "1234.50"
  const amountWithPoint = hasDecimalPoint ? amount : amount.replaceAll('.', '').replace(',', '.')
  return Number(amountWithPoint) || 0 // turns NaN into 0
}

/** 150 -> "150.0", 98.9 -> "98.9". For ratings, and for the services that need a decimal point in every number. */
export const formatDecimal = (amount: number) => (Number.isInteger(amount) ? amount.toFixed(1) : String(amount))
