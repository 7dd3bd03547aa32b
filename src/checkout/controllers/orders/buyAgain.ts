import { scope } from '#/appConfig/scope'
import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { showOrderInCart } from '../cart/cartNotices'
import { saveSeenPrice } from '../cart/seenPrices'

/**
 * Replaces the cart with a new one that contains the products of this order. If the cart has products, asks the customer first. If
 * anything fails, the old cart stays.
 */
export async function buyAgain({ id, idClient, deliveries }: OrderDetailModel) {
  const pageId = stack.top?.id
  const { code: customer } = scope.userController
  const hasCustomerChanged = () => scope.userController.code !== customer
  const canReplaceCart = !scope.checkoutController.cartProducts.length || (await confirmReplacement())
  if (!canReplaceCart || hasCustomerChanged()) return
  const isCartReplaced = await scope.checkoutController.remakeOrder(String(id), String(idClient))
  if (hasCustomerChanged()) return // the next customer must read nothing about this order
  if (!isCartReplaced) return showError('Não foi possível refazer o pedido. Tente novamente.')
  saveOldPrices(deliveries)
  const isPageStillOnTop = stack.top?.id === pageId
  if (isPageStillOnTop) void push('CartPage')
  else showOrderInCart()
}

const confirmReplacement = () =>
  openDialog('AppAlertDialog', { title: 'Trocar os produtos do seu carrinho pelos deste pedido?', confirmLabel: 'Trocar' })

/** Saves the prices of the order that is repeated, so that the cart page can tell the customer which products cost more now. */
function saveOldPrices(deliveries: OrderDetailModel['deliveries']) {
  const products = deliveries.flatMap(({ items }) => items)
  for (const { productCode, price } of products) saveSeenPrice(productCode, price)
}
