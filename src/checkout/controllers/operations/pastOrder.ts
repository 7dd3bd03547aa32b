import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { read } from '#/core/models/read'
import { preloadPage } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { mergeLinesByProduct } from './mergeLinesByProduct'
import { changeCartAndInvalidatePayment } from './removePayment'
import { resetCheckout } from './reset'
import { toCartLine } from './resume'
import { replaceCartIfOrdered } from './sentOrder'
import { fetchCartWithoutSoldOut, switchToCart } from './serverCart'

/** Replaces the cart with the products of a past order. After a failure, returns false, and the old cart stays. */
export function remakeOrder(checkout: CheckoutController, orderId: string, clientId: string) {
  const { code: customer } = scope.userController
  // The cart's page opens next.
  preloadPage('CartPage').catch(() => undefined)
  return checkout
    .withCartLock(async () => {
      await replaceCartIfOrdered(checkout)
      const newCartId = await CheckoutRepository.getCartIdByOrder(orderId, clientId)
      if (newCartId === null) return false
      const newCart = await CheckoutRepository.getResumeOrder({ checkoutId: newCartId, screen: 'refazerPedido' })
      const hasCustomerChanged = scope.userController.code !== customer
      if (!newCart.items.length || hasCustomerChanged) return false
      replaceCartAndTotals(checkout, newCartId, newCart)
      return true
    })
    .catch(() => false)
}

function replaceCartAndTotals(checkout: CheckoutController, checkoutId: number, newCart: ResumeOrderModel) {
  resetCheckout(checkout)
  // The cart's page then shows the products immediately, without waiting for its own request.
  checkout.resumeOrderModel = newCart
  const lines = mergeLinesByProduct(newCart.items.map(toCartLine))
  switchToCart(checkout, { checkoutId, customer: newCart.customerId, lines, hasDiscount: 'perhaps' })
}

/** After a refused order, adapts the cart to the shop's stock and, with `updatePrices`, to its prices. */
export const updateProductsCartFinishOrder = (checkout: CheckoutController, updatePrices: boolean) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, clientId } = checkout
    if (checkoutId === null) return
    const deliveries = await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho', clientId)
    const items = deliveries.flatMap(delivery => read(delivery).list('itens', item => item))
    await Promise.all(items.map(item => adjustToStock(checkoutId, item).catch(() => undefined)))
    if (updatePrices && items.length) await CheckoutRepository.updateProductValue(checkoutId)
    const cart = await fetchCartWithoutSoldOut(checkoutId, 'recuperaCarrinho', clientId)
    checkout.cartProducts = cart?.lines ?? []
    checkout.notifyListeners()
  })

/** Removes an exclusive price that has ended. Otherwise lowers the quantity to the stock, or removes the product. */
async function adjustToStock(checkoutId: number, item: unknown) {
  const { integer, flag, code } = read(item)
  const idProduct = integer('idProduct')
  const quantity = integer('quantity')
  const hasExclusivePrice = flag('precoPorLink')
  // If the service doesn't tell the stock, the quantity stays.
  const stock = integer(hasExclusivePrice ? 'estoquePermitidoVendaPpl' : 'estoquePermitidoVenda', quantity)
  // An exclusive price has its own stock, and ends when that is sold out.
  // Despite its name, `bitAtivoPpl` means that the exclusive price is no longer valid.
  const hasPriceEnded = hasExclusivePrice && (flag('bitExpiradoPpl') || flag('bitAtivoPpl') || stock <= 0)

  const line = { idProduct, quantity, idWarranty: integer('idWarranty'), ppl: code('hashPpl') || null }
  if (hasPriceEnded) return updateOrRemoveLine(checkoutId, { ...line, ppl: null })
  if (stock < quantity) return updateOrRemoveLine(checkoutId, { ...line, quantity: stock })
}

const updateOrRemoveLine = (checkoutId: number, line: Parameters<typeof CheckoutRepository.updateProductToCart>[1]) =>
  line.quantity > 0
    ? CheckoutRepository.updateProductToCart(checkoutId, line)
    : CheckoutRepository.removeProductOfCart(checkoutId, line.idProduct)
