import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'
import { clearSentOrderAndShowWarning, findOrderOutcome, markOrderAsTold } from './sentOrder'
import { addMissingLines, fetchCartAndRemoveSoldOut, switchToCart } from './serverCart'

/** Finds out what became of the sent order, and tells the customer. If the order wasn't placed, restores its products. */
export async function resolvePendingOrder(checkout: CheckoutController) {
  // The lock waits for an order that is still being sent, because its reply says more than the order list.
  const outcome = await checkout.withCartLock(() => showOrderOutcomeAndUpdateCart(checkout))
  // After a start of the app, the cart is only in the phone's storage. Load it, so that the customer can order it again.
  if (outcome === 'absent') await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

/** Call this under the cart's lock. Also reports a placed order if the app was closed before the customer saw the result. */
export async function showOrderOutcomeAndUpdateCart(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order) return
  const doesCustomerKnow = order.isTold || isResultPageOpen(order)
  if (doesCustomerKnow) return
  const outcome = await findOrderOutcome(checkout, order)
  if (outcome === 'pending') return 'pending'
  if (outcome === 'placed') {
    // `findOrderOutcome` has saved the order with its number in `checkout.sentOrder`.
    showPlacedOrderAndResetCheckout(checkout, checkout.sentOrder ?? order)
    return 'placed'
  }
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  else showOrderNotPlaced()
  await restoreOrderedProducts(checkout, order)
  // For the callers, "unclear" is the same as "absent", because the customer can order the cart again.
  return 'absent'
}

function showPlacedOrderAndResetCheckout(checkout: CheckoutController, { checkoutId, orderId, isToBePaid }: SentOrder) {
  showOrderPlaced(orderId, { isToBePaid })
  markOrderAsTold(checkout, orderId)
  const isCartOrdered = checkout.checkoutId === checkoutId
  if (isCartOrdered) resetCheckout(checkout)
}

function isResultPageOpen({ orderId }: SentOrder) {
  if (!orderId) return false
  return stack.entries.some(({ name, params, memoryOnly }) => {
    const isPageOfOrder = name === 'FinishOrderPage' && 'orderId' in params && params.orderId === orderId
    // A reload removes `memoryOnly`. The page then doesn't show its order any more.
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
  if (!checkoutId) return addToCurrentCart(checkout, lines)
  const cartOnPhone = phoneCart.get()
  const isCartStillThere = cartOnPhone?.checkoutId === checkoutId
  if (isCartStillThere) return

  // If an earlier version of the app has saved the order without readable products, the service still has them.
  const orderedCart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' }
    : await fetchCartAndRemoveSoldOut(checkoutId)
  if (orderedCart) await switchToCartOrAddLines(checkout, orderedCart, cartOnPhone)
}

async function switchToCartOrAddLines(checkout: CheckoutController, orderedCart: PhoneCart, cartOnPhone: PhoneCart | undefined) {
  const hasOtherCart = !!cartOnPhone && cartOnPhone.checkoutId !== null
  if (!hasOtherCart) return switchToCart(checkout, orderedCart)
  // Right after a start, the checkout doesn't have the phone's cart yet.
  if (checkout.checkoutId === null) switchToCart(checkout, cartOnPhone)
  await addMissingLines(checkout, orderedCart)
}

function addToCurrentCart(checkout: CheckoutController, lines: CartProductModel[]) {
  // Don't wait for this. It would never end, because the caller still holds the cart's lock.
  for (const line of lines) void checkout.addProductToCart(line)
}
