const reais = new Intl.NumberFormat('pt-BR', { style: 'currency', currency: 'BRL' })
const whole = new Intl.NumberFormat('pt-BR', { maximumFractionDigits: 0 })

/** 1234.5 -> "R$ 1.234,50"; an amount that is no number reads as 0. */
export function money(amount: number) {
  const cents = Math.round(amount * 100) || 0 // neither NaN nor -0
  return reais.format(cents / 100).replace('\u00a0', ' ')
}

/** 1500 -> "1.500" */
export const points = (amount: number) => whole.format(Math.trunc(amount) || 0)

/** The amount of a typed text such as "R$ 1.234,50" or "1234,5"; 0 when it is no number. */
export function parseMoney(text: string) {
  const amount = text.replace(/R\$|\s/g, '')
  const hasDecimalPoint = /^-?\d+\.\d{1,2}$/.test(amount)
  return Number(hasDecimalPoint ? amount : amount.replaceAll('.', '').replace(',', '.')) || 0
}
