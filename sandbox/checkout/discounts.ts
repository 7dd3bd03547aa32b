import { Hono } from 'hono'
import { accepted, refused } from '../client/outcomes'
import { findCart } from './carts'
import { applyCoupon } from './coupons'
import { pointsOf } from './points'

const noCart = refused('Carrinho não encontrado')

/** Coupons, vouchers and loyalty points of a cart. */
export const discounts = new Hono()
  .post('/vale', async c => {
    const { checkoutId, voucherCupom, valorTotalProdutos } = await c.req.json()
    const cart = findCart(checkoutId)
    if (!cart) return c.json(noCart, 404)
    return c.json(accepted(undefined, applyCoupon(cart, String(voucherCupom), Number(valorTotalProdutos))))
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
    if (utilizarPonto && !pointsOf(cart.customer)) return c.json(refused('Saldo de pontos insuficiente.'))
    cart.usesPoints = utilizarPonto
    cart.payment = null
    if (utilizarPonto) cart.couponCode = null
    return c.json(accepted(undefined, `Desconto por Pontos ${utilizarPonto ? 'aplicado' : 'removido'} com sucesso`))
  })
