import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { ResumeRequest, Screen } from '#/checkout/repository/resumeService'
import type { CartProductModel } from '#/core/models/CartProductModel'
import type { PageName } from '#/routes/pages'
import { stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { showPriceIncreasesAndNewSellers } from '../cart/seenPrices'
import { type DeliveryChoice, getPickupStore, toDeliveryParams } from './deliveryChoice'
import { updateDiscountAndShowRemoval } from './discountState'
import { mergeLinesByProduct } from './mergeLinesByProduct'
import { removePayment } from './removePayment'
import { replaceCartIfGone } from './serverCart'

export type ResumeParams = Omit<ResumeRequest, 'checkoutId'> &
  Required<Pick<ResumeRequest, 'clientId' | 'calculatesShipping' | 'zipCode'>>

/** On these screens, the customer only tries out the freight to a postal code. */
const screensWithSimulatedShipping: Screen[] = ['carrinho', 'ship']
const stepsBeforePayment: Screen[] = ['carrinho', 'opcoes-entrega', 'opcoes-pagamento']
const pagesAfterPayment: PageName[] = ['NFPage', 'OrderSummaryPage']

/**
 * Loads the cart's products, totals and deliveries from the service into the checkout, and returns them. Returns undefined if a newer
 * request has replaced this one, or while an order is being placed.
 */
export async function getResumeOrder(checkout: CheckoutController, params: ResumeParams) {
  const { checkoutId } = checkout
  if (checkoutId === null) throw new Error('There is no cart yet')
  // While an order is being placed, only the review may ask: any other request would replace the order's delivery.
  const isRequestOfReview = params.step === 'REV'
  if (checkout.orderInProgress && !isRequestOfReview) return
  const isNewest = checkout.supersedeResumeRequests()

  // An order that may still arrive needs its payment.
  const { isOrderPending } = checkout
  if (!isOrderPending && mustRemovePayment(checkout, params.screen)) {
    await removePayment(checkout)
    // Meanwhile the customer may have paid again. This request would then replace the delivery of their order.
    if (!isNewest()) return
  }

  const { cartProducts, cartVersion } = checkout
  const zipCode = params.zipCode.trim().replaceAll('-', '')
  const resume = await CheckoutRepository.getResumeOrder({
    ...params,
    checkoutId,
    zipCode,
    isAlternativeOption: params.isAlternativeOption ?? checkout.alternativeOption,
    saveOptionZuno: params.saveOptionZuno ?? checkout.resumeOrderModel?.isZunoDelivery,
  }).catch(async error => {
    if (!isOrderPending) await replaceCartIfGone(checkout, checkoutId, error)
    throw error
  })
  if (!isNewest() || checkout.checkoutId !== checkoutId) return

  const earlierItems = checkout.resumeOrderModel?.items ?? []
  checkout.zipCode = zipCode
  checkout.clientId = params.clientId
  updateDiscountAndShowRemoval(checkout, resume)
  setResumeAndShipping(checkout, resume, params)
  if (params.screen === 'opcoes-entrega') checkout.deliveryZunoStartedCutOffDate = resume.expressCutOff
  // If the cart was changed after the request was sent, the answer may have the old lines.
  const isCartUnchanged = checkout.cartProducts === cartProducts && checkout.cartVersion === cartVersion
  if (resume.isCartIncluded && isCartUnchanged) setCartFromResume(checkout, resume)
  if (resume.isCartIncluded) showPriceIncreasesAndNewSellers(earlierItems, resume.items)
  // This also updates a page whose own request was replaced by this one.
  checkout.notifyListeners()
  return resume
}

function setCartFromResume(checkout: CheckoutController, resume: ResumeOrderModel) {
  checkout.cart = {
    ...checkout.cart,
    customer: resume.customerId,
    lines: mergeLinesByProduct(resume.items.map(toCartLine)),
    hasDiscount: resume.isUsesPoints || resume.valueCouponValueDeadline > 0,
  }
  checkout.areLinesConfirmed = true
}

/**
 * Returns true if the customer has gone back to the payment step or an earlier one. If the cart's page only lies above a later step, the
 * payment stays, because that step still needs it.
 */
function mustRemovePayment({ paymentToRemove }: CheckoutController, screen: Screen) {
  if (!stepsBeforePayment.includes(screen)) return false
  const isLaterStepOpen = stack.entries.some(({ name }) => pagesAfterPayment.includes(name))
  if (screen === 'carrinho' && isLaterStepOpen) return false
  return paymentToRemove !== 'none'
}

/**
 * Loads the totals again after a change of the cart. If a freight was shown, it is calculated again: otherwise it would disappear with
 * each tap.
 */
export async function reloadCart(checkout: CheckoutController) {
  const { zipCode, shippingSimulated, shippingCalculated } = checkout
  const simulatedZipCode = scope.userController?.zipCodeShippingSimulator
  const calculatesShipping = !!simulatedZipCode || !zipCode || shippingSimulated || shippingCalculated
  await getResumeOrder(checkout, {
    clientId: 0,
    screen: 'carrinho',
    calculatesShipping,
    zipCode: simulatedZipCode || zipCode,
  })
}

/** Loads the totals for the chosen delivery into `totalsForDelivery`, and returns them. The steps after the delivery need them. */
export async function loadTotalsForDelivery(
  checkout: CheckoutController,
  choice: DeliveryChoice | undefined,
  screen: Screen,
  step?: string,
) {
  // The choice is cleared when the customer signs out.
  if (!choice) throw new Error('Nothing is chosen')
  const order = await getResumeOrder(checkout, { ...toDeliveryParams(choice), screen, calculatesShipping: true, step })
  if (!order) return
  checkout.totalsForDelivery = order
  // If a product was added meanwhile, the store was cleared.
  if (order.isPickupChecked) checkout.establishmentPickup = getPickupStore(choice)
  checkout.notifyListeners()
  return order
}

/** Loads the totals for the current `deliveryChoice`. */
export const loadTotals = (checkout: CheckoutController, step?: string) =>
  loadTotalsForDelivery(checkout, checkout.deliveryChoice, 'resumeOrder', step)

/**
 * Shows the totals for the chosen delivery again. A page that was opened above the payment step calls this when it closes, because it
 * may have loaded the totals for another delivery.
 */
export function restoreTotalsForDelivery(checkout: CheckoutController) {
  const isPaymentStepOpen = stack.entries.some(({ name }) => name === 'Paymentpage')
  if (!isPaymentStepOpen) return
  // An answer that is still on its way must not change the totals again.
  checkout.supersedeResumeRequests()
  const { deliveryChoice, totalsForDelivery } = checkout
  if (!deliveryChoice || !totalsForDelivery || checkout.resumeOrderModel === totalsForDelivery) return
  checkout.establishmentPickup = getPickupStore(deliveryChoice)
  setResumeAndShipping(checkout, totalsForDelivery, { ...toDeliveryParams(deliveryChoice), screen: 'resumeOrder' })
  checkout.notifyListeners()
}

function setResumeAndShipping(
  checkout: CheckoutController,
  resume: ResumeOrderModel,
  { isPickup, screen }: Pick<ResumeParams, 'isPickup' | 'screen'>,
) {
  checkout.resumeOrderModel = resume
  checkout.pickupUnavailable = !!isPickup && !resume.isPickupChecked
  if (!resume.isPickupChecked) checkout.establishmentPickup = null

  const hasShipping = resume.customerShippingValue >= 0 && resume.isShippingCalculated
  const isSimulated = screensWithSimulatedShipping.includes(screen)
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
