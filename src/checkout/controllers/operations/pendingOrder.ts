import { scope } from '#/appConfig/scope'
import type { PhoneCart, SentOrder } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { reset } from './reset'
import { findOutcome, leaveUnclearOrder, noteTold } from './sentOrder'
import { addMissing, readCart, takeCart } from './serverCart'

/** Tells the customer what became of an order whose answer never came. The cart stays, or comes back, unless it was placed. */
export async function confirmPendingOrder(checkout: CheckoutController) {
  // an answer that is still on its way says more than the order list: it comes before this turn
  const outcome = await checkout.inTurn(() => clearUpOrder(checkout))
  if (outcome === 'absent') await checkout.recoverCart(scope.userController?.user).catch(() => undefined)
  return outcome
}

/** Also one that was placed, as long as nobody has read so: a phone drops the page while its owner is in the bank's app. */
export async function clearUpOrder(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order || order.isTold || isShown(order)) return
  const outcome = order.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'placed') {
    const { orderId = '' } = checkout.sentOrder ?? {}
    tellPlaced(orderId, order.isToBePaid)
    noteTold(checkout, orderId)
    if (checkout.checkoutId === order.checkoutId) reset(checkout)
  }
  if (outcome === 'unclear') leaveUnclearOrder(checkout)
  if (outcome === 'absent') OurSnackbar.snackBarOf(true, 'Seu pedido não foi concluído. O carrinho está como você deixou.')
  if (outcome === 'unclear' || outcome === 'absent') await bringBack(checkout, order)
  return outcome === 'unclear' ? 'absent' : outcome
}

/** Its own page is open, and tells more. */
const isShown = ({ orderId }: SentOrder) =>
  !!orderId && stack.entries.some(({ name, params, handed }) => name === 'FinishOrderPage' && handed && isOf(params, orderId))

const isOf = (params: object, orderId: string) => 'orderId' in params && params.orderId === orderId

/** Who took an order for paid would never pay it. */
function tellPlaced(orderId: string, isToBePaid?: boolean) {
  if (!isToBePaid) return OurSnackbar.snackBarOf(false, `Pedido ${orderId} confirmado. Acompanhe em Meus Pedidos.`)
  OurSnackbar.snackBarOf(false, `Pedido ${orderId} recebido. Acompanhe o pagamento em Meus Pedidos.`, {
    seconds: 10,
    action: { label: 'Ver pedido', run: () => push('OrdersPage', { orderCode: orderId }) },
  })
}

/** Its cart was given up when the customer went: the next one may have begun another. */
async function bringBack(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  // nobody can tell any more which cart it was: its products come after this turn
  if (!checkoutId) return void lines.map(line => checkout.addProductToCart(line))
  const held = checkout.lookAtPhone()
  if (held?.checkoutId === checkoutId) return
  const cart: PhoneCart | undefined = lines.length
    ? { checkoutId, customer, lines, hasDiscount: 'perhaps' }
    : await readCart(checkoutId)
  if (!cart) return
  if (!held || held.checkoutId === null) return takeCart(checkout, cart)
  if (checkout.checkoutId === null) takeCart(checkout, held)
  await addMissing(checkout, cart)
}
