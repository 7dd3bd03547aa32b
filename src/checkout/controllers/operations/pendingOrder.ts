import { scope } from '#/appConfig/scope'
import { type PhoneCart, phoneCart, type SentOrder } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'
import { findOrderOutcome, giveUpUnclearOrder, markOrderAsSeen } from './sentOrder'
import { addMissingLines, fetchCart, switchToCart } from './serverCart'

/** Tells the customer what became of an order whose answer never came. The cart stays, or comes back, unless it was placed. */
export async function resolvePendingOrder(checkout: CheckoutController) {
  // in turn: the answer to an order that is still being sent comes first, and says more than the order list
  const outcome = await checkout.withCartLock(() => reportOrderOutcome(checkout))
  if (outcome === 'absent') await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

/**
 * Finds out what became of the last order, and tells it. Also of one that was placed, until its customer has read so: a phone may
 * drop the page that says it while they are in the bank's app.
 */
export async function reportOrderOutcome(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order || order.isTold || isResultPageOpen(order)) return
  const outcome = order.orderId ? 'placed' : await findOrderOutcome(checkout)
  if (outcome === 'placed') {
    const { orderId = '' } = checkout.sentOrder ?? {}
    showOrderPlaced(orderId, order.isToBePaid)
    markOrderAsSeen(checkout, orderId)
    if (checkout.checkoutId === order.checkoutId) resetCheckout(checkout)
  }
  if (outcome === 'unclear') giveUpUnclearOrder(checkout)
  // Shown for long, because it comes up to three minutes after the tap.
  if (outcome === 'absent')
    OurSnackbar.snackBarOf(true, 'Seu pedido não foi concluído. O carrinho está como você deixou.', { seconds: 10 })
  if (outcome === 'unclear' || outcome === 'absent') await restoreProducts(checkout, order)
  return outcome === 'unclear' ? 'absent' : outcome
}

/** Its own page is open, and tells more. */
const isResultPageOpen = ({ orderId }: SentOrder) =>
  !!orderId &&
  stack.entries.some(({ name, params, memoryOnly }) => name === 'FinishOrderPage' && memoryOnly && isOf(params, orderId))

const isOf = (params: object, orderId: string) => 'orderId' in params && params.orderId === orderId

/** Whoever still has to pay reads that: "confirmado" alone would sound as if they had. */
function showOrderPlaced(orderId: string, isToBePaid?: boolean) {
  if (!isToBePaid) return OurSnackbar.snackBarOf(false, `Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`)
  OurSnackbar.snackBarOf(false, `Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    seconds: 10,
    action: { label: 'Ver pedido', run: () => push('OrdersPage', { orderCode: orderId }) },
  })
}

/**
 * Puts the products of an order that was never placed back into the cart. That one was given up if its customer had gone, and the
 * next one may have begun another.
 */
async function restoreProducts(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  // the note doesn't tell which cart it was: the products go into the present one, each in a turn of its own
  if (!checkoutId) return void lines.map(line => checkout.addProductToCart(line))
  const held = phoneCart.get()
  if (held?.checkoutId === checkoutId) return
  const cart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' }
    : await fetchCart(checkoutId)
  if (!cart) return
  if (!held || held.checkoutId === null) return switchToCart(checkout, cart)
  if (checkout.checkoutId === null) switchToCart(checkout, held)
  await addMissingLines(checkout, cart)
}
