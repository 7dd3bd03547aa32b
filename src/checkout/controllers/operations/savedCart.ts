import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { read } from '#/core/models/read'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { CheckoutController } from '../CheckoutController'
import { removePointsAndCoupon } from './discounts'
import { linesInDeliveries } from './linesInDeliveries'
import { reset } from './reset'
import { deleteCartToRecover, updateCartToRecover } from './savedCartRecord'
import { findOutcome } from './sentOrder'

/** Runs in turn with other changes: a product added meanwhile waits and joins the old cart. Fails while the services can't be reached. */
export async function recoverCart(checkout: CheckoutController, token: string, customer: UserModel | undefined) {
  if (checkout.checkoutId !== null) return
  if ((await clearUpOrder(checkout)) === 'unknown') throw new Error('The order is not confirmed yet')
  if (!token) return
  const cartId = await CheckoutRepository.recoverSavedCart(token)
  const isOrdered = cartId !== null && cartId === checkout.sentOrder?.checkoutId
  const isLeft = cartId !== null && !isOrdered
  const deliveries = isLeft ? await CheckoutRepository.getCartDeliveries(cartId, 'recuperaCarrinho') : []
  checkout.isLastCartKnown = true
  checkout.savedCartId = cartId
  if (isOrdered) return deleteCartToRecover(checkout)
  if (cartId === null || !deliveries.length || isOfAnother(customer, deliveries[0])) return
  takeCart(checkout, cartId, await linesInDeliveries(cartId, deliveries))
  await removePointsAndCoupon(checkout, true).catch(() => undefined)
}

/** Tells the customer what became of an order whose answer never came. The cart stays, or comes back, unless it was placed. */
export async function confirmPendingOrder(checkout: CheckoutController) {
  // an answer that is still on its way says more than the order list
  const isUnderWay = !!checkout.ordering
  await checkout.ordering?.catch(() => undefined)
  const outcome = await clearUpOrder(checkout, isUnderWay)
  if (outcome === 'absent') await checkout.recoverCart(Data.deviceToken, scope.userController?.user).catch(() => undefined)
  return outcome
}

async function clearUpOrder(checkout: CheckoutController, isNews = false) {
  const order = checkout.sentOrder
  if (!order || (order.orderId && !isNews)) return
  const outcome = order.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'placed') {
    OurSnackbar.snackBarOf(false, `Pedido ${checkout.sentOrder?.orderId} confirmado. Acompanhe em Meus Pedidos.`)
    if (checkout.checkoutId === order.checkoutId) reset(checkout)
  }
  if (outcome === 'absent') OurSnackbar.snackBarOf(true, 'Seu pedido não foi concluído. O carrinho está como você deixou.')
  return outcome
}

/** A company's buyers share their carts. */
function isOfAnother(customer: UserModel | undefined, delivery: unknown) {
  const owner = read(delivery).integer('customerId', null)
  return !!customer && customer.typePerson !== 'J' && owner !== null && owner !== customer.idClient
}

/** Goes on with a cart that the server holds. */
export function takeCart(checkout: CheckoutController, cartId: number, lines: CartProductModel[]) {
  checkout.checkoutId = cartId
  checkout.cartProducts = lines
  checkout.mayHavePayment = true
  updateCartToRecover(checkout)
  checkout.shippingCalculated = false
  checkout.deliveryOptionSelected = false
  checkout.shippingSimulated = false
  checkout.pickupSelected = false
  checkout.alternativeOption = false
  checkout.shippingValue = 0
  checkout.notifyListeners()
}
