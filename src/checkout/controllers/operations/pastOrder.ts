import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { read } from '#/core/models/read'
import { preloadPage } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { mergeLinesByProduct } from './mergeLinesByProduct'
import { changeCartAndInvalidatePayment } from './removePayment'
import { resetCheckout } from './reset'
import { toCartLine } from './resume'
import { replaceCartIfOrdered } from './sentOrder'
import { fetchCart, switchToCart } from './serverCart'

/** Puts the products of a past order into a new cart. The current cart stays until the new one is loaded. */
export function remakeOrder(checkout: CheckoutController, orderId: string, clientId: string) {
  const { code } = scope.userController
  preloadPage('CartPage').catch(() => undefined)
  return checkout
    .withCartLock(async () => {
      await replaceCartIfOrdered(checkout)
      const checkoutId = await CheckoutRepository.getCartIdByOrder(orderId, clientId)
      if (checkoutId === null) return false
      const order = await CheckoutRepository.getResumeOrder({ checkoutId, screen: 'refazerPedido' })
      const hasCustomerChanged = scope.userController.code !== code
      if (!order.items.length || hasCustomerChanged) return false
      resetCheckout(checkout)
      // With this, the cart's page can show the products at once.
      checkout.resumeOrderModel = order
      const lines = mergeLinesByProduct(order.items.map(toCartLine))
      switchToCart(checkout, { checkoutId, customer: order.customerId, lines, hasDiscount: 'perhaps' })
      return true
    })
    .catch(() => false)
}

/** Adapts the cart to the shop's current stock and, if wanted, prices. This follows a refusal of the order because of its products. */
export const updateProductsCartFinishOrder = (checkout: CheckoutController, updatePrices: boolean) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, clientId } = checkout
    if (checkoutId === null) return
    const deliveries = await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho', clientId)
    const items = deliveries.flatMap(delivery => read(delivery).list('itens', item => item))
    await Promise.all(items.map(item => adjustToStock(checkoutId, item).catch(() => undefined)))
    if (updatePrices && items.length) await CheckoutRepository.updateProductValue(checkoutId)
    checkout.cartProducts = (await fetchCart(checkoutId, 'recuperaCarrinho', clientId))?.lines ?? []
    checkout.notifyListeners()
  })

/** Lowers the quantity to what the shop may sell, or removes the product. If only its exclusive price has ended, removes that price. */
async function adjustToStock(checkoutId: number, item: unknown) {
  const { integer, flag, code } = read(item)
  const quantity = integer('quantity')
  const isExclusive = flag('precoPorLink')
  // If the service doesn't tell the stock, the quantity stays.
  const stock = integer(isExclusive ? 'estoquePermitidoVendaPpl' : 'estoquePermitidoVenda', quantity)
  const hasPriceEnded = isExclusive && (flag('bitExpiradoPpl') || flag('bitAtivoPpl') || stock <= 0)
  const allowedQuantity = hasPriceEnded ? quantity : stock
  if (allowedQuantity >= quantity && !hasPriceEnded) return

  const idProduct = integer('idProduct')
  if (allowedQuantity <= 0) return CheckoutRepository.removeProductOfCart(checkoutId, idProduct)
  return CheckoutRepository.updateProductToCart(checkoutId, {
    idProduct,
    quantity: allowedQuantity,
    idWarranty: integer('idWarranty'),
    ppl: hasPriceEnded ? null : code('hashPpl') || null,
  })
}
