import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { read } from '#/core/models/read'
import { preload } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { mergeLines } from './mergeLines'
import { changeCart } from './removePayment'
import { resetCheckout } from './reset'
import { toCartLine } from './resume'
import { replaceOrderedCart } from './sentOrder'
import { fetchCart, switchToCart } from './serverCart'

/** Puts the products of a past order into a new cart. The cart in hand stays until that one is there. */
export function remakeOrder(checkout: CheckoutController, orderId: string, clientId: string) {
  const { code } = scope.userController
  preload('CartPage').catch(() => undefined)
  return checkout
    .withCartLock(async () => {
      await replaceOrderedCart(checkout)
      const checkoutId = await CheckoutRepository.getCartIdByOrder(orderId, clientId)
      if (checkoutId === null) return false
      const order = await CheckoutRepository.getResumeOrder({ checkoutId, screen: 'refazerPedido' })
      // nor is it for whoever has signed in meanwhile
      if (!order.items.length || scope.userController.code !== code) return false
      resetCheckout(checkout)
      // the cart's page needn't ask before it shows them
      checkout.resumeOrderModel = order
      const lines = mergeLines(order.items.map(toCartLine))
      switchToCart(checkout, { checkoutId, customer: order.customerId, lines, hasDiscount: 'perhaps' })
      return true
    })
    .catch(() => false)
}

/** After an order was refused for some of its products: brings the cart in line with what the shop has now. */
export const updateProductsCartFinishOrder = (checkout: CheckoutController, updatePrices: boolean) =>
  changeCart(checkout, async () => {
    const { checkoutId, clientId } = checkout
    if (checkoutId === null) return
    const deliveries = await CheckoutRepository.getCartDeliveries(checkoutId, 'recuperaCarrinho', clientId)
    const items = deliveries.flatMap(delivery => read(delivery).list('itens', item => item))
    await Promise.all(items.map(item => adjustToStock(checkoutId, item).catch(() => undefined)))
    if (updatePrices && items.length) await CheckoutRepository.updateProductValue(checkoutId)
    checkout.cartProducts = (await fetchCart(checkoutId, 'recuperaCarrinho', clientId))?.lines ?? []
    checkout.notifyListeners()
  })

/** No more than the shop may sell, and no exclusive price that has ended. */
async function adjustToStock(checkoutId: number, item: unknown) {
  const { integer, flag, code } = read(item)
  const quantity = integer('quantity')
  // what the service doesn't tell changes nothing
  const exclusiveStock = integer('estoquePermitidoVendaPpl', quantity)
  const isExclusive = flag('precoPorLink')
  const hasEnded = isExclusive && (flag('bitExpiradoPpl') || flag('bitAtivoPpl') || exclusiveStock <= 0)
  const allowed = hasEnded ? quantity : isExclusive ? exclusiveStock : integer('estoquePermitidoVenda', quantity)
  if (allowed >= quantity && !hasEnded) return

  const idProduct = integer('idProduct')
  if (allowed <= 0) return CheckoutRepository.removeProductOfCart(checkoutId, idProduct)
  const ppl = hasEnded ? null : code('hashPpl') || null
  return CheckoutRepository.updateProductToCart(checkoutId, {
    idProduct,
    quantity: allowed,
    idWarranty: integer('idWarranty'),
    ppl,
  })
}
