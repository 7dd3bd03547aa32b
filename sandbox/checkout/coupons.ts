import type { Cart } from './carts'
import { findVoucher, hasEnded } from './vouchers'

interface Coupon {
  /** Per cent of the products, or an amount. */
  percent?: number
  amount?: number
  /** Least value of the products. */
  from?: number
  hasExpired?: boolean
}

/** Codes that anybody may use. */
const coupons: Record<string, Coupon> = {
  TORVALE10: { percent: 10 },
  OFICINA50: { amount: 50, from: 300 },
  VENCIDO: { percent: 20, hasExpired: true },
  REAJUSTE: { amount: 0.01 },
  ESGOTOU: { amount: 0.01 },
}

export function applyCoupon(cart: Cart, typed: string, productsValue: number) {
  const code = typed.trim().toUpperCase()
  const fault = findVoucher(code) ? getVoucherRefusal(cart, code) : getCouponRefusal(code, productsValue)
  if (fault) return fault
  cart.couponCode = code
  cart.usesPoints = false
  cart.payment = null
  changeShop(cart)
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

/** What the cart's code takes off products of that value. */
export function getCouponValue({ couponCode }: Cart, productsValue: number) {
  const { percent = 0, amount = 0, from = 0 } = findDiscount(couponCode ?? '')
  return productsValue < from ? 0 : (productsValue * percent) / 100 + amount
}

function findDiscount(code: string): Coupon {
  const voucher = findVoucher(code)
  if (!voucher) return coupons[code] ?? {}
  return voucher.isPercent ? { percent: voucher.value } : { amount: voucher.value }
}

/** Two codes change the shop under the customer's hands, to see an order refused. */
function changeShop({ couponCode, lines: [line] }: Cart) {
  if (!line) return
  if (couponCode === 'REAJUSTE') line.cashPrice -= 5
  if (couponCode === 'ESGOTOU') line.product.stock = 0
}
