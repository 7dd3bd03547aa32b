import { scope } from '#/appConfig/scope'
import { push, stack } from '#/routes/stack'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { saveSeenPrice } from '../cart/seenPrices'

/** Replaces the cart with a new one that contains the products of this order. If that fails, the old cart stays. */
export async function buyAgain({ id, idClient, deliveries }: OrderDetailModel) {
  const pageId = stack.top?.id
  const notice = prepareCustomerNotice() // its notices appear only if the same customer is still signed in
  const isCartReplaced = await scope.checkoutController.remakeOrder(String(id), String(idClient))
  if (!isCartReplaced) return notice.showError('Não foi possível refazer o pedido. Tente novamente.')
  saveOldPrices(deliveries)
  const isPageStillOnTop = stack.top?.id === pageId
  if (isPageStillOnTop) void push('CartPage')
  else notice.showInfo('Os produtos do pedido estão no seu carrinho')
}

/** Saves the prices of the order that is repeated, so that the cart page can tell the customer which products cost more now. */
function saveOldPrices(deliveries: OrderDetailModel['deliveries']) {
  const products = deliveries.flatMap(({ items }) => items)
  for (const { productCode, price } of products) saveSeenPrice(productCode, price)
}
