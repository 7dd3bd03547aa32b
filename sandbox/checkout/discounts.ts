import { Hono } from 'hono'
import { accepted, refused } from '../client/outcomes'
import { type Cart, findCart } from './carts'
import { applyCoupon } from './coupons'
import { addOrderPoints, cancelPoints, getPointsBalance } from './points'
import { calculateTotals } from './totals'
import { returnVoucher, spendVoucher } from './vouchers'

const minPoints = 100
const noCart = refused('Carrinho não encontrado')

/** Applies coupons, vouchers and loyalty points to a cart, and removes them. A cart has either a code or points, never both. */
export const discounts = new Hono()
  .post('/vale', async c => {
    const { checkoutId, voucherCupom } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    return c.json(accepted(undefined, applyCoupon(cart, String(voucherCupom), calculateTotals(cart, 0).productsDeadline)))
  })

  .delete('/vale/checkout/:id/v2', c => {
    const cart = findCart(c.req.param('id'))
    if (!cart) return c.json(noCart, 404)
    if (!cart.couponCode) return c.json(refused('Nenhum vale encontrado.'))
    cart.couponCode = null
    cart.payment = null
    return c.json(accepted(undefined, `Vales removidos com sucesso do checkoutId: ${cart.id}`))
  })

  .put('/pedido/pontos/utilizar/v2', async c => {
    const { checkoutId, utilizarPonto } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    if (utilizarPonto && getPointsBalance(cart.customer) < minPoints) return c.json(refused('Saldo de pontos insuficiente.'))
    cart.usesPoints = utilizarPonto
    cart.payment = null
    if (utilizarPonto) cart.couponCode = null
    return c.json(accepted(undefined, `Desconto por Pontos ${utilizarPonto ? 'aplicado' : 'removido'} com sucesso`))
  })

/** Takes the points and the voucher that an order used from its customer, and adds the points that it earns. */
export function spendDiscounts(cart: Cart, order: number) {
  const { usablePoints, earnedPoints } = calculateTotals(cart, 0)
  addOrderPoints(cart.customer!, order, cart.usesPoints ? usablePoints : 0, earnedPoints)
  if (cart.couponCode) spendVoucher(cart.couponCode, order)
}

/** Gives the points and the voucher of a refused order back to its customer. */
export function returnDiscounts(customer: number, order: number) {
  cancelPoints(customer, order)
  returnVoucher(order)
}
