import type { CatalogueProduct, DiscountBand, Installment, Warranty } from './types'

export const toCents = (amount: number) => Math.round(amount * 100) / 100

/** Rounds an amount to a price that looks real, such as 8,99, 34,90 or 1.299,90. */
export function roundToShopPrice(amount: number): number {
  if (amount < 10) return Math.floor(amount) + 0.99
  if (amount < 100) return Math.floor(amount) + 0.9
  return toCents(Math.round(amount / 10) * 10 - 0.1)
}

/** Does the same, but never returns less than the amount. */
export function roundUpToShopPrice(amount: number): number {
  const price = roundToShopPrice(amount)
  return price >= amount ? price : roundToShopPrice(amount + (amount < 99 ? 1 : 10))
}

const minInstallment = 20
const MONTHLY_INTEREST = 0.0199

/** Returns the largest number of instalments without interest: at most 10, or 12 for a price from 1500 reais. */
export const getInterestFreeCount = (price: number) =>
  Math.max(1, Math.min(price >= 1500 ? 12 : 10, Math.floor(price / minInstallment)))

/** Returns the plans without interest, then up to 12 instalments with it. The discount is only for a single instalment. */
export function buildInstallments(price: number, discount = 0): Installment[] {
  const interestFreeCount = getInterestFreeCount(price)
  const maxCount = price >= 400 ? 12 : interestFreeCount
  return Array.from({ length: maxCount }, (_, i) => {
    const count = i + 1
    if (count === 1 && discount) {
      const total = toCents(price - discount)
      return { count, value: total, total, discount, interestRate: 0, interest: 0, interestFree: true }
    }
    if (count <= interestFreeCount) {
      return { count, value: toCents(price / count), total: price, discount: 0, interestRate: 0, interest: 0, interestFree: true }
    }
    // an annuity: all instalments are equal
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
    const price = roundToShopPrice(cashPrice * (i ? 0.17 : 0.1))
    return {
      id: code * 10 + i + 1,
      months,
      description: `Garantia estendida de ${months} meses`,
      price,
      installmentPrice: toCents(price / installmentCount),
    }
  })
}

/** Builds the discounts for a larger quantity: 5 % from 6 units and 10 % from 12. */
export function buildDiscountBands(cashPrice: number, saleLimit: number): DiscountBand[] {
  const starts = [1, 6, 12]
  return starts.map((from, i) => ({
    from,
    to: (starts[i + 1] ?? saleLimit + 1) - 1,
    cashPrice: toCents(cashPrice * (1 - i * 0.05)),
    percent: i * 5,
  }))
}

/** Gives a product a lower price that only customers with the code get. */
export function setExclusivePrice(product: CatalogueProduct, code: string, hoursLeft: number, { isOutlet = false } = {}) {
  const percent = isOutlet ? 30 : 15
  const cashPrice = toCents(product.cashPrice * (1 - percent / 100))
  product.exclusivePrice = { code, hoursLeft, outlet: isOutlet, cashPrice, percent, purchaseLimit: 2, available: 12 }
}
