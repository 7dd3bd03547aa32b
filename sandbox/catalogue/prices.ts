import type { CatalogueProduct, DiscountBand, Installment, Warranty } from './types'

export const toCents = (amount: number) => Math.round(amount * 100) / 100

/** The nearest price that a shop would print: 8,99, 34,90, 1.299,90. */
export function shopPrice(amount: number): number {
  if (amount < 10) return Math.floor(amount) + 0.99
  if (amount < 100) return Math.floor(amount) + 0.9
  return toCents(Math.round(amount / 10) * 10 - 0.1)
}

/** Like `shopPrice`, but never below the amount. */
export function shopPriceFrom(amount: number): number {
  const price = shopPrice(amount)
  return price >= amount ? price : shopPrice(amount + (amount < 100 ? 1 : 10))
}

const LEAST_INSTALLMENT = 20
const MONTHLY_INTEREST = 0.0199

/** The longest plan without interest: up to ten instalments, twelve for dear things. */
export const getInterestFreeCount = (price: number) =>
  Math.max(1, Math.min(price >= 1500 ? 12 : 10, Math.floor(price / LEAST_INSTALLMENT)))

/** Every plan: those without interest, then up to twelve instalments with it. A discount is for who pays at once. */
export function buildInstallments(price: number, discount = 0): Installment[] {
  const interestFree = getInterestFreeCount(price)
  const longest = price >= 400 ? 12 : interestFree
  return Array.from({ length: longest }, (_, i) => {
    const count = i + 1
    if (count === 1 && discount) {
      const total = toCents(price - discount)
      return { count, value: total, total, discount, interestRate: 0, interest: 0, interestFree: true }
    }
    if (count <= interestFree) {
      return { count, value: toCents(price / count), total: price, discount: 0, interestRate: 0, interest: 0, interestFree: true }
    }
    const value = toCents((price * MONTHLY_INTEREST) / (1 - (1 + MONTHLY_INTEREST) ** -count))
    return {
      count,
      value,
      total: toCents(value * count),
      discount: 0,
      interestRate: 1.99,
      interest: toCents(value - price / count),
      interestFree: false,
    }
  })
}

export function buildWarranties(code: number, cashPrice: number, installmentCount: number): Warranty[] {
  return [12, 24].map((months, i) => {
    const price = shopPrice(cashPrice * (i ? 0.17 : 0.1))
    return {
      id: code * 10 + i + 1,
      months,
      description: `Garantia estendida de ${months} meses`,
      price,
      installmentPrice: toCents(price / installmentCount),
    }
  })
}

export function buildDiscountBands(cashPrice: number, saleLimit: number): DiscountBand[] {
  const starts = [1, 6, 12]
  return starts.map((from, i) => ({
    from,
    to: (starts[i + 1] ?? saleLimit + 1) - 1,
    cashPrice: toCents(cashPrice * (1 - i * 0.05)),
    percent: i * 5,
  }))
}

/** Puts a price on the product that only the holder of the code gets. */
export function setExclusivePrice(product: CatalogueProduct, code: string, hoursLeft: number, outlet = false) {
  const percent = outlet ? 30 : 15
  const cashPrice = toCents(product.cashPrice * (1 - percent / 100))
  product.exclusivePrice = { code, hoursLeft, outlet, cashPrice, percent, purchaseLimit: 2, available: 12 }
}
