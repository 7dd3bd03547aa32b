import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { ResumeRequest, Screen } from '#/checkout/repository/resumeService'
import { RefusedWithoutReason } from '#/checkout/repository/throwIfRefusedWithReason'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { Refused } from '#/core/repository/http'
import type { PageName } from '#/routes/pages'
import { stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { showPriceIncreasesAndNewSellers } from '../cart/seenPrices'
import { type DeliveryChoice, toDeliveryParams } from './deliveryChoice'
import { hasAnyDiscount, updateDiscountAndShowRemoval } from './discountState'
import { mergeLinesByProduct } from './mergeLinesByProduct'
import { removePayment } from './removePayment'
import { replaceGoneCartOrRethrow } from './serverCart'

export type ResumeParams = Omit<ResumeRequest, 'checkoutId'> &
  Required<Pick<ResumeRequest, 'clientId' | 'calculatesShipping' | 'zipCode'>>

/** On these screens, the customer only tries out what the freight to a postal code costs. */
const screensWithSimulatedShipping: Screen[] = ['carrinho', 'ship']
/** Tells the service that the totals are for the order review. */
const reviewStep = 'REV'
const stepsBeforePayment: Screen[] = ['carrinho', 'opcoes-entrega', 'opcoes-pagamento']
const pagesAfterPayment: PageName[] = ['NFPage', 'OrderSummaryPage']

/** Loads the cart's totals. Returns undefined if a newer request has started, or if the cart was replaced or is being ordered. */
export async function getResumeOrder(checkout: CheckoutController, params: ResumeParams) {
  const { checkoutId } = checkout
  if (checkoutId === null) throw new Error('There is no cart yet')
  // While an order is being placed, only the order review may load the totals. Other requests would replace the order's delivery.
  const isRequestOfReview = params.step === reviewStep
  if (checkout.orderInProgress && !isRequestOfReview) return
  const isNewest = checkout.supersedeResumeRequests()

  const { isOrderPending } = checkout
  if (!isOrderPending && mustRemovePayment(checkout, params.screen)) {
    await removePayment(checkout)
    // During the removal, the customer may have chosen another delivery. A newer request has sent that delivery, so keep it.
    if (!isNewest()) return
  }

  const { cartProducts, cartVersion } = checkout
  const zipCode = params.zipCode.trim().replaceAll('-', '')
  const request = {
    ...params,
    checkoutId,
    zipCode,
    isAlternativeOption: params.isAlternativeOption ?? checkout.alternativeOption,
    saveOptionZuno: params.saveOptionZuno ?? checkout.resumeOrderModel?.isZunoDelivery,
  }
  const totals = await CheckoutRepository.getResumeOrder(request).catch(async error => {
    try {
      if (!isOrderPending) await replaceGoneCartOrRethrow(checkout, checkoutId, error)
      throw error
    } catch (reason) {
      // The service may refuse a mistyped postal code. If the code were kept, the cart could never be loaded again.
      const isRefusal = reason instanceof Refused || reason instanceof RefusedWithoutReason
      if (isRefusal) scope.userController?.clearZipCodeWithoutFreight(zipCode)
      throw reason
    }
  })
  const isSameCart = checkout.checkoutId === checkoutId
  if (!isNewest() || !isSameCart) return

  checkout.zipCode = zipCode
  checkout.clientId = params.clientId
  // If the cart was changed after the request was sent, the answer may have old products. Then don't copy them into the cart.
  const isCartUnchanged = checkout.cartProducts === cartProducts && checkout.cartVersion === cartVersion
  const shownItems = checkout.resumeOrderModel?.items ?? []
  applyTotals(checkout, totals, params)
  if (totals.isCartIncluded) {
    if (isCartUnchanged) setCartFromTotals(checkout, totals)
    showPriceIncreasesAndNewSellers(shownItems, totals.items)
  }
  if (params.calculatesShipping) clearSimulatedZipCodeWithoutFreight(checkout)
  // Another page may be waiting for the answer to an older request, which is now ignored. So tell it about these totals.
  checkout.notifyListeners()
  return totals
}

/** Call this when the totals with the freight have loaded. If nobody delivers to the simulated postal code, forgets it. */
function clearSimulatedZipCodeWithoutFreight({
  shippingCalculated,
  shippingSimulated,
  cartProducts,
  zipCode,
}: CheckoutController) {
  const hasFreight = shippingCalculated || shippingSimulated
  const isCartEmpty = !cartProducts.length // it has no freight either, whatever the postal code
  if (!hasFreight && !isCartEmpty) scope.userController?.clearZipCodeWithoutFreight(zipCode)
}

function applyTotals(checkout: CheckoutController, totals: ResumeOrderModel, { isPickup = false, screen }: ResumeParams) {
  // Do this before the new totals replace the old ones, because it compares them.
  updateDiscountAndShowRemoval(checkout, totals)
  checkout.resumeOrderModel = totals
  updatePickup(checkout, totals, { isRequested: isPickup })
  updateShipping(checkout, totals, { isSimulated: screensWithSimulatedShipping.includes(screen) })
  const isDeliveryStep = screen === 'opcoes-entrega'
  // Keep the time limit for the express delivery. Later steps check it, but once it has passed, new totals don't have it.
  if (isDeliveryStep) checkout.deliveryZunoStartedCutOffDate = totals.expressCutOff
}

function setCartFromTotals(checkout: CheckoutController, totals: ResumeOrderModel) {
  checkout.cart = {
    ...checkout.cart,
    customer: totals.customerId ?? checkout.cart.customer, // the service may not name the owner
    lines: mergeLinesByProduct(totals.items.map(toCartLine)),
    hasDiscount: hasAnyDiscount(totals),
  }
  checkout.areLinesConfirmed = true
}

/**
 * Returns true if the service may have a payment, but the totals are for a step before the payment. 'opcoes-pagamento' is such a
 * step too: in spite of its name, it sets the delivery. The payment step loads its totals as 'resumeOrder', which keeps the
 * payment. It uses 'opcoes-pagamento' only to remove a payment by billet.
 */
function mustRemovePayment({ paymentAtService }: CheckoutController, screen: Screen) {
  const mayHavePayment = paymentAtService === 'sent' || paymentAtService === 'possible'
  if (!mayHavePayment) return false
  // If the customer has opened the cart from a step after the payment, they will return there, and still need the payment.
  if (wasCartOpenedFromLaterStep(screen)) return false
  return stepsBeforePayment.includes(screen)
}

const wasCartOpenedFromLaterStep = (screen: Screen) =>
  screen === 'carrinho' && stack.entries.some(({ name }) => pagesAfterPayment.includes(name))

export async function reloadTotalsAfterCartChange(checkout: CheckoutController) {
  const simulatedZipCode = scope.userController?.zipCodeShippingSimulator
  const zipCode = simulatedZipCode || checkout.zipCode
  // Calculate a shown freight again, because it would otherwise disappear whenever the customer changes the cart.
  const isShippingShown = !!simulatedZipCode || checkout.shippingSimulated || checkout.shippingCalculated
  await getResumeOrder(checkout, {
    clientId: 0, // the service expects this after a change of the cart, even if a customer is signed in
    screen: 'carrinho',
    calculatesShipping: isShippingShown || !zipCode, // the service also expects true if there is no postal code yet
    zipCode,
  })
}

export async function loadTotalsForDelivery(
  checkout: CheckoutController,
  choice: DeliveryChoice | undefined,
  screen: Screen,
  step?: string, // only the order review needs this
) {
  if (!choice) throw new Error('Nothing is chosen') // a sign-out clears the choice
  const totals = await getResumeOrder(checkout, { ...toDeliveryParams(choice), screen, calculatesShipping: true, step })
  if (!totals) return // a newer request has started, or the cart was replaced or is being ordered
  checkout.totalsForDelivery = totals
  // Set the pickup store again. It was cleared if the cart has changed, or if totals for another delivery were loaded.
  if (totals.isPickupChecked) checkout.establishmentPickup = choice.pickupStore
  checkout.notifyListeners()
  return totals
}

export const loadTotals = (checkout: CheckoutController) =>
  loadTotalsForDelivery(checkout, checkout.deliveryChoice, 'resumeOrder')

/** Like `loadTotals`, but also works while an order is being placed. */
export const loadTotalsForReview = (checkout: CheckoutController) =>
  loadTotalsForDelivery(checkout, checkout.deliveryChoice, 'resumeOrder', reviewStep)

/**
 * Shows the totals of the chosen delivery again if the payment step is open. Call this when another page closes, because that
 * page may have loaded the totals for another delivery.
 */
export function restoreTotalsOfPaymentStep(checkout: CheckoutController) {
  const isPaymentStepOpen = stack.entries.some(({ name }) => name === 'Paymentpage')
  if (!isPaymentStepOpen) return
  // Ignore pending answers, because they would replace the totals of the payment step.
  checkout.supersedeResumeRequests()
  const { deliveryChoice, totalsForDelivery } = checkout
  const areTotalsShown = checkout.resumeOrderModel === totalsForDelivery
  if (!deliveryChoice || !totalsForDelivery || areTotalsShown) return
  checkout.resumeOrderModel = totalsForDelivery
  checkout.establishmentPickup = deliveryChoice.pickupStore
  updatePickup(checkout, totalsForDelivery, { isRequested: deliveryChoice.method === 'pickup' })
  updateShipping(checkout, totalsForDelivery, { isSimulated: false })
  checkout.notifyListeners()
}

function updatePickup(checkout: CheckoutController, totals: ResumeOrderModel, { isRequested }: { isRequested: boolean }) {
  const isAccepted = totals.isPickupChecked
  checkout.pickupUnavailable = isRequested && !isAccepted
  if (!isAccepted) checkout.establishmentPickup = null
}

function updateShipping(checkout: CheckoutController, totals: ResumeOrderModel, { isSimulated }: { isSimulated: boolean }) {
  const isDeliveryPossible = totals.customerShippingValue >= 0 // negative if nobody delivers to the postal code
  const hasShipping = isDeliveryPossible && totals.isShippingCalculated
  checkout.shippingCalculated = hasShipping && !isSimulated
  checkout.shippingSimulated = hasShipping && isSimulated
}

export const toCartLine = (item: ItensProductResumeOrderModel): CartProductModel => ({
  idProduct: item.productId,
  quantity: item.quantity,
  idWarranty: item.warrantyId,
  ppl: item.hashPpl,
  title: item.title,
  category: item.category ?? '',
})
