// By hand: the browser's own formatter keeps a slow phone busy for a tenth of a second before it writes its first price.
const groupDigits = (number: number) => String(Math.abs(number)).replace(/\B(?=(\d{3})+$)/g, '.')
const sign = (number: number) => (number < 0 ? '-' : '')

/** 1234.5 -> "R$ 1.234,50"; an amount that is no number reads as 0. */
export function formatMoney(amount: number) {
  const cents = Math.round(amount * 100) || 0 // neither NaN nor -0
  const rest = String(Math.abs(cents % 100)).padStart(2, '0')
  return `${sign(cents)}R$ ${groupDigits(Math.trunc(cents / 100))},${rest}`
}

/** 1500 -> "1.500" */
export function formatPoints(amount: number) {
  const number = Math.trunc(amount) || 0
  return sign(number) + groupDigits(number)
}

/** The amount of a typed text such as "R$ 1.234,50" or "1234,5"; 0 when it is no number. */
export function parseMoney(text: string) {
  const amount = text.replace(/R\$|\s/g, '')
  const hasDecimalPoint = /^-?\d+\.\d{1,2}$/.test(amount)
  return Number(hasDecimalPoint ? amount : amount.replaceAll('.', '').replace(',', '.')) || 0
}

/** 150 -> "150.0", 98.9 -> "98.9": some services want the point in every number, and so does a mark of so many stars. */
export const formatDecimal = (amount: number) => (Number.isInteger(amount) ? amount.toFixed(1) : String(amount))
