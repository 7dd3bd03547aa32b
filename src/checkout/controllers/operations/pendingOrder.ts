import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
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
  if (!order || order.isTold || isResultPageOpen(order)) return
  const outcome = order.orderId ? 'placed' : await findOrderOutcome(checkout)
  if (outcome === 'unknown') return outcome
  if (outcome === 'placed') {
    const { orderId = '' } = checkout.sentOrder ?? {}
    showOrderPlaced(orderId, order.isToBePaid)
    markOrderAsSeen(checkout, orderId)
    if (checkout.checkoutId === order.checkoutId) resetCheckout(checkout)
    return outcome
  }
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  else showOrderNotPlaced()
  await restoreOrderedProducts(checkout, order)
  return 'absent'
}

/**
 * Returns true if the order's own page is open, which tells more than a notice. After a reload that page doesn't count, because it has
 * lost the order (`memoryOnly`).
 */
const isResultPageOpen = ({ orderId }: SentOrder) =>
  !!orderId &&
  stack.entries.some(({ name, params, memoryOnly }) => name === 'FinishOrderPage' && memoryOnly && hasOrderId(params, orderId))

const hasOrderId = (params: object, orderId: string) => 'orderId' in params && params.orderId === orderId

/** The notice stays for 10 s, because it may come three minutes after the tap that has sent the order. */
const showOrderNotPlaced = () =>
  OurSnackbar.snackBarOf(true, 'Seu pedido não foi concluído. O carrinho está como você deixou.', { seconds: 10 })

/** If the customer still has to pay, the notice says so: "confirmado" would sound as if they had paid. */
function showOrderPlaced(orderId: string, isToBePaid?: boolean) {
  if (!isToBePaid) return OurSnackbar.snackBarOf(false, `Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`)
  OurSnackbar.snackBarOf(false, `Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    seconds: 10,
    action: { label: 'Ver pedido', run: () => push('OrdersPage', { orderCode: orderId }) },
  })
}

/**
 * Puts the products of an order that was never placed back into the cart. If its customer signed out meanwhile, the ordered cart was
 * given up, and the next customer may have started another one.
 */
async function restoreOrderedProducts(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  // If the number of the ordered cart is missing, the products go into the current cart. Waiting for that would never end, because
  // adding a product needs the cart's lock, which is held here.
  if (!checkoutId) return void lines.map(line => checkout.addProductToCart(line))
  const currentCart = phoneCart.get()
  if (currentCart?.checkoutId === checkoutId) return
  const orderedCart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' }
    : await fetchCart(checkoutId)
  if (!orderedCart) return
  if (!currentCart || currentCart.checkoutId === null) return switchToCart(checkout, orderedCart)
  // Right after a start, the checkout hasn't taken over the phone's cart yet.
  if (checkout.checkoutId === null) switchToCart(checkout, currentCart)
  await addMissingLines(checkout, orderedCart)
}
