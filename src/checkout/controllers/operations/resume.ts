import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { ResumeRequest, Screen } from '#/checkout/repository/resumeService'
import type { CartProductModel } from '#/core/models/CartProductModel'
import type { PageName } from '#/routes/pages'
import { stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { showPriceAndSellerChanges } from '../cart/seenPrices'
import { type DeliveryChoice, getPickupStore, toDeliveryParams } from './deliveryChoice'
import { updateDiscountState } from './discountState'
import { mergeLines } from './mergeLines'
import { removePayment } from './removePayment'
import { replaceGoneCart } from './serverCart'

export type ResumeParams = Omit<ResumeRequest, 'checkoutId'> &
  Required<Pick<ResumeRequest, 'clientId' | 'calculatesShipping' | 'zipCode'>>

/** There the freight is only tried out. */
const screensWithSimulatedShipping: Screen[] = ['carrinho', 'ship']
const stepsBeforePayment: Screen[] = ['carrinho', 'opcoes-entrega', 'opcoes-pagamento']
const pagesAfterPayment: PageName[] = ['NFPage', 'OrderSummaryPage']

/**
 * Loads the service's view of the cart into the checkout, and returns it. Returns undefined if a newer question has overtaken this
 * one, or if an order is under way.
 */
export async function getResumeOrder(checkout: CheckoutController, question: ResumeParams) {
  const { checkoutId } = checkout
  if (checkoutId === null) throw new Error('There is no cart yet')
  // While an order is under way only its own question is asked: any other would replace its delivery.
  if (checkout.orderInProgress && question.step !== 'REV') return
  const isNewest = checkout.supersedeResumeRequests()

  // an order that is under way needs its payment
  const { isOrderPending } = checkout
  if (!isOrderPending && mustRemovePayment(checkout, question.screen)) {
    await removePayment(checkout)
    // the customer has paid anew meanwhile: this one would put another delivery onto their order
    if (!isNewest()) return
  }

  const { cartProducts, cartVersion } = checkout
  const zipCode = question.zipCode.trim().replaceAll('-', '')
  const resume = await CheckoutRepository.getResumeOrder({
    ...question,
    checkoutId,
    zipCode,
    isAlternativeOption: question.isAlternativeOption ?? checkout.alternativeOption,
    saveOptionZuno: question.saveOptionZuno ?? checkout.resumeOrderModel?.isZunoDelivery,
  }).catch(async error => {
    if (!isOrderPending) await replaceGoneCart(checkout, checkoutId, error)
    throw error
  })
  if (!isNewest() || checkout.checkoutId !== checkoutId) return

  const before = checkout.resumeOrderModel?.items ?? []
  checkout.zipCode = zipCode
  checkout.clientId = question.clientId
  updateDiscountState(checkout, resume)
  applyResume(checkout, resume, question)
  if (question.screen === 'opcoes-entrega') checkout.deliveryZunoStartedCutOffDate = resume.expressCutOff
  // the server knows best what the cart holds, but not yet of what was changed meanwhile
  if (resume.isCartIncluded && checkout.cartProducts === cartProducts && checkout.cartVersion === cartVersion) {
    const hasDiscount = resume.isUsesPoints || resume.valueCouponValueDeadline > 0
    checkout.cart = {
      ...checkout.cart,
      customer: resume.customerId,
      lines: mergeLines(resume.items.map(toCartLine)),
      hasDiscount,
    }
    checkout.areLinesConfirmed = true
  }
  if (resume.isCartIncluded) showPriceAndSellerChanges(before, resume.items)
  // also to the page whose own question this one has overtaken
  checkout.notifyListeners()
  return resume
}

/** The customer is back at a step before it. A mere look at the cart leaves what a page below needs. */
function mustRemovePayment({ hasPaymentToRemove }: CheckoutController, screen: Screen) {
  if (!stepsBeforePayment.includes(screen)) return false
  if (screen === 'carrinho' && stack.entries.some(({ name }) => pagesAfterPayment.includes(name))) return false
  return !!hasPaymentToRemove
}

/** The reload after a change of the cart. A freight that was shown is tried out again, or it would come and go with each tap. */
export async function reloadCart(checkout: CheckoutController) {
  const { zipCode, shippingSimulated, shippingCalculated } = checkout
  const tried = scope.userController?.zipCodeShippingSimulator
  const calculatesShipping = !!tried || !zipCode || shippingSimulated || shippingCalculated
  await getResumeOrder(checkout, {
    clientId: 0,
    screen: 'carrinho',
    calculatesShipping,
    zipCode: tried || zipCode,
  })
}

/** The server's view of what the customer has chosen, for the steps after that. */
export async function loadChosenOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice | undefined,
  screen: Screen,
  step?: string,
) {
  // the customer has gone
  if (!choice) throw new Error('Nothing is chosen')
  const order = await getResumeOrder(checkout, { ...toDeliveryParams(choice), screen, calculatesShipping: true, step })
  if (!order) return
  checkout.chosenOrder = order
  // buying a product has cleared it
  if (order.isPickupChecked) checkout.establishmentPickup = getPickupStore(choice)
  checkout.notifyListeners()
  return order
}

/** The totals as the service has them now. */
export const loadTotals = (checkout: CheckoutController, step?: string) =>
  loadChosenOrder(checkout, checkout.deliveryChoice, 'resumeOrder', step)

/** For a page that closes over later steps: they show their own totals again, not those of the delivery that it asked for. */
export function restoreChosenOrder(checkout: CheckoutController) {
  if (!stack.entries.some(({ name }) => name === 'Paymentpage')) return
  // an answer that is still on its way would change them again
  checkout.supersedeResumeRequests()
  const { deliveryChoice, chosenOrder } = checkout
  if (!deliveryChoice || !chosenOrder || checkout.resumeOrderModel === chosenOrder) return
  checkout.establishmentPickup = getPickupStore(deliveryChoice)
  applyResume(checkout, chosenOrder, { ...toDeliveryParams(deliveryChoice), screen: 'resumeOrder' })
  checkout.notifyListeners()
}

function applyResume(
  checkout: CheckoutController,
  resume: ResumeOrderModel,
  { isPickup, screen }: Pick<ResumeParams, 'isPickup' | 'screen'>,
) {
  checkout.resumeOrderModel = resume
  checkout.pickupUnavailable = !!isPickup && !resume.isPickupChecked
  if (!resume.isPickupChecked) checkout.establishmentPickup = null

  const isPriced = resume.customerShippingValue >= 0 && resume.isShippingCalculated
  const isTriedOut = screensWithSimulatedShipping.includes(screen)
  checkout.shippingCalculated = isPriced && !isTriedOut
  checkout.shippingSimulated = isPriced && isTriedOut
}

export const toCartLine = (item: ItensProductResumeOrderModel): CartProductModel => ({
  idProduct: item.productId,
  quantity: item.quantity,
  idWarranty: item.warrantyId,
  ppl: item.hashPpl,
  title: item.title,
  category: item.category ?? '',
})
