import type { Cart } from './carts'
import { findVoucher, hasEnded } from './vouchers'

interface Coupon {
  /** The discount is a percentage of the products' value, or an amount in reais. */
  percent?: number
  amount?: number
  /** The products must cost at least this much. */
  from?: number
  hasExpired?: boolean
}

/** The coupons that everybody may use. A voucher belongs to one customer: see vouchers.ts. */
const coupons: Record<string, Coupon> = {
  TORVALE10: { percent: 10 },
  OFICINA50: { amount: 50, from: 300 },
  VENCIDO: { percent: 20, hasExpired: true },
  REAJUSTE: { amount: 0.01 },
  ESGOTOU: { amount: 0.01 },
}

/** Uses the code of a coupon or a voucher for the cart. Returns the message for the customer: a success or the refusal. */
export function applyCoupon(cart: Cart, typedCode: string, productsValue: number) {
  const code = typedCode.trim().toUpperCase()
  const refusal = findVoucher(code) ? getVoucherRefusal(cart, code) : getCouponRefusal(code, productsValue)
  if (refusal) return refusal
  cart.couponCode = code
  cart.usesPoints = false
  cart.payment = null
  simulateShopChange(cart)
  return 'Voucher adicionado com sucesso.'
}

function getCouponRefusal(code: string, productsValue: number) {
  const coupon = coupons[code]
  if (!coupon) return 'Cupom inválido.'
  if (coupon.hasExpired) return 'Cupom expirado.'
  if (productsValue < (coupon.from ?? 0)) return `Cupom válido para compras a partir de R$ ${coupon.from},00.`
}

function getVoucherRefusal({ customer }: Cart, code: string) {
  const voucher = findVoucher(code)!
  if (voucher.owner !== customer) return 'Este vale é de outro cliente.'
  if (voucher.order) return 'Este vale já foi utilizado.'
  if (hasEnded(voucher)) return 'Vale vencido.'
}

/** Returns how much the cart's coupon or voucher takes off if the products cost `productsValue`. */
export function getCouponValue({ couponCode }: Cart, productsValue: number) {
  const { percent = 0, amount = 0, from = 0 } = findDiscount(couponCode ?? '')
  return productsValue < from ? 0 : (productsValue * percent) / 100 + amount
}

function findDiscount(code: string): Coupon {
  const voucher = findVoucher(code)
  if (!voucher) return coupons[code] ?? {}
  return voucher.isPercent ? { percent: voucher.value } : { amount: voucher.value }
}

/** Two coupons change a price or empty the stock, so that a developer can see how the app handles a refused order. */
function simulateShopChange({ couponCode, lines: [line] }: Cart) {
  if (!line) return
  if (couponCode === 'REAJUSTE') line.cashPrice -= 5
  if (couponCode === 'ESGOTOU') line.product.stock = 0
}
