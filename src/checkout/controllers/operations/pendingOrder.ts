import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { durableStorage } from '#/platform/durableStorage'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { showCartNotice } from '../cart/cartNotices'
import { resetCheckout } from './reset'
import { clearSentOrderAndShowWarning, markOutcomeAsShown, type OrderOutcome, waitForOrderOutcome } from './sentOrder'
import { addMissingLines, fetchCartAndRemoveSoldOut, switchToCart } from './serverCart'

/** Finds out what became of the sent order, and tells the customer. If the order wasn't placed, restores its products. */
export async function resolvePendingOrder(checkout: CheckoutController) {
  // Right after a start of the app, only IndexedDB may have the order.
  await durableStorage.restore()
  // If the order is still being sent, `withCartLock` first waits for its reply. That is more reliable than searching for it.
  const outcome = await checkout.withCartLock(() => findAndShowOrderOutcome(checkout))
  // If the customer may have to order again, load the cart: after a start of the app, only the phone's storage has it.
  if (canOrderAgain(outcome)) await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

const canOrderAgain = (outcome: OrderOutcome | undefined) => outcome === 'not placed' || outcome === 'unclear'

/**
 * Finds out whether the sent order was placed, and tells the customer. If it was placed, empties its cart. If it wasn't, or if
 * that stays unclear, restores its products. Does nothing if the customer already knows. Call this only inside `withCartLock`.
 */
export async function findAndShowOrderOutcome(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order) return
  const doesCustomerKnow = order.isTold || isShownOnResultPage(order)
  if (doesCustomerKnow) return
  const outcome = await waitForOrderOutcome(checkout, order)
  // `checkout.sentOrder` is the same order, but with its number. It is null only after a sign-out.
  if (outcome === 'placed') showPlacedOrderAndResetCheckout(checkout, checkout.sentOrder ?? order)
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  if (outcome === 'not placed') showOrderNotPlaced() // `waitForOrderOutcome` has already cleared the sent order
  if (canOrderAgain(outcome)) await restoreOrderedProducts(checkout, order)
  return outcome
}

function showPlacedOrderAndResetCheckout(checkout: CheckoutController, { checkoutId, orderId, isToBePaid }: SentOrder) {
  showOrderPlaced(orderId, { isToBePaid })
  markOutcomeAsShown(checkout, orderId)
  const isCartOrdered = checkout.checkoutId === checkoutId
  if (isCartOrdered) resetCheckout(checkout)
}

function isShownOnResultPage({ orderId }: SentOrder) {
  if (!orderId) return false
  return stack.entries.some(({ name, params, memoryOnly }) => {
    const isPageOfOrder = name === 'FinishOrderPage' && 'orderId' in params && params.orderId === orderId
    const hasOrder = !!memoryOnly && 'order' in memoryOnly // a page that the browser has reloaded has lost its order
    return isPageOfOrder && hasOrder
  })
}

function showOrderNotPlaced() {
  // Show the notice longer than usual: it may come three minutes after the tap, when the customer doesn't expect it any more.
  const seconds = 10
  showCartNotice('Seu pedido não foi concluído. O carrinho está como você deixou.', { seconds })
}

/** If the order may still be unpaid, the notice doesn't say "confirmado", because that would sound as if it were paid. */
function showOrderPlaced(orderId: string, { isToBePaid }: Pick<SentOrder, 'isToBePaid'>) {
  if (!isToBePaid) {
    showCartNotice(`Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`, { isError: false })
    return
  }
  showCartNotice(`Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    isError: false,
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

async function restoreOrMergeOrderedCart(checkout: CheckoutController, orderedCart: PhoneCart, newCart: PhoneCart | undefined) {
  const hasStartedNewCart = !!newCart && newCart.checkoutId !== null
  if (!hasStartedNewCart) return switchToCart(checkout, orderedCart)
  // Right after a start of the app, only the phone's storage has the new cart. Load it, so that products can be added to it.
  const isNewCartLoaded = checkout.checkoutId !== null
  if (!isNewCartLoaded) switchToCart(checkout, newCart)
  await addMissingLines(checkout, orderedCart)
}

function addLinesInBackground(checkout: CheckoutController, lines: CartProductModel[]) {
  // Don't wait for `addProductToCart`. It needs the cart's lock, which the caller of this function holds, so neither would end.
  for (const line of lines) void checkout.addProductToCart(line)
}
