import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'
import { clearSentOrderAndShowWarning, markOrderAsAnnounced, waitForOrderOutcome } from './sentOrder'
import { addMissingLines, fetchCartAndRemoveSoldOut, switchToCart } from './serverCart'

/** Finds out what became of the sent order, and tells the customer. If the order wasn't placed, restores its products. */
export async function resolvePendingOrder(checkout: CheckoutController) {
  // The lock waits for an order that is still being sent. Its reply is more reliable than a search in the customer's order list.
  const outcome = await checkout.withCartLock(() => findAndShowOrderOutcome(checkout))
  // "absent" means that the customer can order the cart again. After a start of the app, the cart is only in the phone's storage,
  // so load it.
  if (outcome === 'absent') await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

/**
 * Tells the customer what became of the sent order, unless they know it already. Then empties the cart if the order was placed,
 * or restores its products. Call this under the cart's lock.
 */
export async function findAndShowOrderOutcome(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order) return
  const doesCustomerKnow = order.isTold || isResultPageOpen(order)
  if (doesCustomerKnow) return
  const outcome = await waitForOrderOutcome(checkout, order)
  if (outcome === 'pending') return 'pending'
  if (outcome === 'placed') {
    // `waitForOrderOutcome` has saved the order with its number in `checkout.sentOrder`, which is null only after a sign-out.
    showPlacedOrderAndResetCheckout(checkout, checkout.sentOrder ?? order)
    return 'placed'
  }
  // After "absent", `waitForOrderOutcome` has already cleared the sent order.
  if (outcome === 'absent') showOrderNotPlaced()
  else clearSentOrderAndShowWarning(checkout) // "unclear"
  await restoreOrderedProducts(checkout, order)
  // Return "absent" after "unclear" too, because the customer can order the cart again in both cases.
  return 'absent'
}

function showPlacedOrderAndResetCheckout(checkout: CheckoutController, { checkoutId, orderId, isToBePaid }: SentOrder) {
  showOrderPlaced(orderId, { isToBePaid })
  markOrderAsAnnounced(checkout, orderId)
  const isCartOrdered = checkout.checkoutId === checkoutId
  if (isCartOrdered) resetCheckout(checkout)
}

function isResultPageOpen({ orderId }: SentOrder) {
  if (!orderId) return false
  return stack.entries.some(({ name, params, memoryOnly }) => {
    const isPageOfOrder = name === 'FinishOrderPage' && 'orderId' in params && params.orderId === orderId
    // The page has its order in `memoryOnly`. If the customer reloads the page in the browser, it can't show the order any more.
    return isPageOfOrder && !!memoryOnly
  })
}

function showOrderNotPlaced() {
  // This is longer than usual, because the notice may come three minutes after the customer's tap.
  const seconds = 10
  showError('Seu pedido não foi concluído. O carrinho está como você deixou.', { seconds })
}

/** If the customer still has to pay, the notice doesn't say "confirmado", because that would sound as if they had paid. */
function showOrderPlaced(orderId: string, { isToBePaid = false }) {
  if (!isToBePaid) {
    showInfo(`Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`)
    return
  }
  showInfo(`Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    seconds: 10,
    action: { label: 'Ver pedido', run: () => push('OrdersPage', { orderCode: orderId }) },
  })
}

/** Puts the order's products back if a sign-out has removed them. If the customer has started another cart, adds them to that. */
async function restoreOrderedProducts(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  // An earlier version of the app may have saved the order without its cart's number.
  if (!checkoutId) return addLinesInBackground(checkout, lines)
  const cartOnPhone = phoneCart.get()
  const isCartStillThere = cartOnPhone?.checkoutId === checkoutId
  if (isCartStillThere) return

  // `lines` is empty if an earlier version of the app has saved the products differently. Then load them from the service.
  const orderedCart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' } // the saved order doesn't tell whether the cart has a discount
    : await fetchCartAndRemoveSoldOut(checkoutId)
  if (orderedCart) await restoreOrMergeOrderedCart(checkout, orderedCart, cartOnPhone)
}

async function restoreOrMergeOrderedCart(
  checkout: CheckoutController,
  orderedCart: PhoneCart,
  cartOnPhone: PhoneCart | undefined,
) {
  const hasCartOnPhone = !!cartOnPhone && cartOnPhone.checkoutId !== null
  if (!hasCartOnPhone) return switchToCart(checkout, orderedCart)
  // The customer has started another cart. Right after the app has started, the checkout doesn't have that cart yet.
  if (checkout.checkoutId === null) switchToCart(checkout, cartOnPhone)
  await addMissingLines(checkout, orderedCart)
}

function addLinesInBackground(checkout: CheckoutController, lines: CartProductModel[]) {
  // Don't wait for this. It would never end, because the caller still holds the cart's lock.
  for (const line of lines) void checkout.addProductToCart(line)
}
