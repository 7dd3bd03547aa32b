import type { Cart } from './carts'

interface Coupon {
  /** Per cent of the products, or an amount. */
  percent?: number
  amount?: number
  /** Least value of the products. */
  from?: number
  hasExpired?: boolean
}

/** Codes of coupons and vouchers. */
const coupons: Record<string, Coupon> = {
  TORVALE10: { percent: 10 },
  OFICINA50: { amount: 50, from: 300 },
  VENCIDO: { percent: 20, hasExpired: true },
  VALE25: { amount: 25 },
  VALETUDO: { amount: 50_000 },
  REAJUSTE: { amount: 0.01 },
  ESGOTOU: { amount: 0.01 },
}

export function applyCoupon(cart: Cart, code: string, productsValue: number) {
  const coupon = coupons[code.trim().toUpperCase()]
  if (!coupon) return 'Cupom inválido.'
  if (coupon.hasExpired) return 'Cupom expirado.'
  if (productsValue < (coupon.from ?? 0)) return `Cupom válido para compras a partir de R$ ${coupon.from},00.`
  cart.couponCode = code.trim().toUpperCase()
  cart.usesPoints = false
  cart.payment = null
  meetMishap(cart)
  return 'Voucher adicionado com sucesso.'
}

/** What the cart's coupon takes off products of that value. */
export function couponValue({ couponCode }: Cart, productsValue: number) {
  const { percent = 0, amount = 0, from = 0 } = coupons[couponCode ?? ''] ?? {}
  return productsValue < from ? 0 : (productsValue * percent) / 100 + amount
}

/** Two codes change the shop under the customer's hands, to see an order refused. */
function meetMishap({ couponCode, lines: [line] }: Cart) {
  if (!line) return
  if (couponCode === 'REAJUSTE') line.cashPrice -= 5
  if (couponCode === 'ESGOTOU') line.product.stock = 0
}
