import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'
import { clearSentOrderAndShowWarning, findOrderOutcome, markOrderAsSeen } from './sentOrder'
import { addMissingLines, fetchCart, switchToCart } from './serverCart'

/** Finds out what became of an order without an answer, and tells the customer. If it wasn't placed, the cart stays or comes back. */
export async function resolvePendingOrder(checkout: CheckoutController) {
  // The lock makes this wait for an order that is still being sent: its answer tells more than the order list.
  const outcome = await checkout.withCartLock(() => showOrderOutcomeAndUpdateCart(checkout))
  if (outcome === 'absent') await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

/**
 * Finds out what became of the last order, and tells the customer. Call this under the cart's lock. A placed order is reported too
 * until its customer has read of it: the phone may close the app, and with it the order's page, while they pay in the bank's app.
 */
export async function showOrderOutcomeAndUpdateCart(checkout: CheckoutController) {
  const order = checkout.sentOrder
  const hasNews = !!order && !order.isTold && !isResultPageOpen(order)
  if (!hasNews) return
  const outcome = order.orderId ? 'placed' : await findOrderOutcome(checkout)
  if (outcome === 'unknown') return outcome
  if (outcome === 'placed') {
    showPlacedOrderAndResetCheckout(checkout, order)
    return outcome
  }
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  else showOrderNotPlaced()
  await restoreOrderedProducts(checkout, order)
  // Also if it is unclear, because the customer can order the cart again in both cases.
  return 'absent'
}

function showPlacedOrderAndResetCheckout(checkout: CheckoutController, { checkoutId, isToBePaid }: SentOrder) {
  // The order may have got its number only now, when it was found.
  const { orderId = '' } = checkout.sentOrder ?? {}
  showOrderPlaced(orderId, { isToBePaid })
  markOrderAsSeen(checkout, orderId)
  const isCartOrdered = checkout.checkoutId === checkoutId
  if (isCartOrdered) resetCheckout(checkout)
}

/** Returns true if the order's own page is open, which tells more than a notice. */
function isResultPageOpen({ orderId }: SentOrder) {
  if (!orderId) return false
  // After a reload, such a page has lost its order, and `memoryOnly` is missing.
  const resultPages = stack.entries.filter(({ name, memoryOnly }) => name === 'FinishOrderPage' && memoryOnly)
  return resultPages.some(({ params }) => 'orderId' in params && params.orderId === orderId)
}

function showOrderNotPlaced() {
  const isError = true
  // The notice stays longer than others, because it may come three minutes after the tap that has sent the order.
  const seconds = 10
  OurSnackbar.snackBarOf(isError, 'Seu pedido não foi concluído. O carrinho está como você deixou.', { seconds })
}

/** If the customer still has to pay, the notice says so: "confirmado" would sound as if they had paid. */
function showOrderPlaced(orderId: string, { isToBePaid = false }) {
  const isError = false
  if (!isToBePaid) {
    OurSnackbar.snackBarOf(isError, `Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`)
    return
  }
  OurSnackbar.snackBarOf(isError, `Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    seconds: 10,
    action: { label: 'Ver pedido', run: () => push('OrdersPage', { orderCode: orderId }) },
  })
}

/**
 * Puts the products of an order that was never placed back into the cart. If its customer signed out meanwhile, the ordered cart was
 * given up, and the next customer may have started another one.
 */
async function restoreOrderedProducts(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  const isCartNumberMissing = !checkoutId
  if (isCartNumberMissing) return addToCurrentCart(checkout, lines)
  const currentCart = phoneCart.get()
  const isCartStillThere = currentCart?.checkoutId === checkoutId
  if (isCartStillThere) return

  // If the phone has lost the products, the service still knows them.
  const orderedCart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' }
    : await fetchCart(checkoutId)
  if (!orderedCart) return
  const hasOtherCart = !!currentCart && currentCart.checkoutId !== null
  if (!hasOtherCart) return switchToCart(checkout, orderedCart)
  // Right after a start, the checkout hasn't taken over the phone's cart yet.
  if (checkout.checkoutId === null) switchToCart(checkout, currentCart)
  await addMissingLines(checkout, orderedCart)
}

function addToCurrentCart(checkout: CheckoutController, lines: CartProductModel[]) {
  // Don't wait for this, because it would never end: adding a product needs the cart's lock, which the caller still holds.
  for (const line of lines) void checkout.addProductToCart(line)
}
