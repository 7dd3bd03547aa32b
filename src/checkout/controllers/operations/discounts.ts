import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { roundToCents } from '#/core/utils/money'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'
import { type DeliveryParams, toDeliveryParams } from './deliveryChoice'
import { clearDiscountCode, hasKnownDiscount, isLoweredByCode } from './discountState'
import { changeCartAndInvalidatePayment } from './removePayment'
import { loadTotalsForDelivery, reloadTotalsAfterCartChange } from './resume'

const acceptedReply = 'Voucher adicionado com sucesso.'

/** Applies a coupon or a voucher. Returns the service's reply, a text that can be shown to the customer. */
export const setCoupon = (checkout: CheckoutController, code: string) =>
  changeDiscountAndLoadTotals(checkout, async (checkoutId, delivery) => {
    // Save the code before the request, because the service may accept it even if its answer gets lost. If it refuses the code,
    // `CouponController` clears it.
    checkout.voucherCode = code
    const total = roundToCents(checkout.totalValueDeadline) // the service expects the price in instalments
    const reply = await CheckoutRepository.setCoupon({ ...delivery, checkoutId, code, total })
    if (reply === acceptedReply) checkout.hasVoucherOrCoupon = true
    return reply
  })

/** Removes a coupon or a voucher. Returns the service's reply, a text that can be shown to the customer. */
export async function removeCoupon(checkout: CheckoutController) {
  const reply = await changeDiscountAndLoadTotals(checkout, CheckoutRepository.removeCoupon)
  if (isUnreadable(reply)) return reply // the cart may still have the code
  // The service also refuses to remove a code that is already gone, so check the new totals instead of its reply.
  const isCodeGone = !isLoweredByCode(checkout.totalsForDelivery)
  if (isCodeGone) clearDiscountCode(checkout)
  return reply // if the code isn't gone, the customer sees this text
}

/** Pays a part of the order with points, or stops doing so. `checkout.usesPoints` tells whether the service has accepted this. */
export const setPointsPayment = (checkout: CheckoutController, usesPoints: boolean) =>
  changeDiscountAndLoadTotals(checkout, (checkoutId, delivery) => CheckoutRepository.setPoints(checkoutId, usesPoints, delivery))

/** Returns the service's reply. Loads the totals even if the service refuses the change. */
const changeDiscountAndLoadTotals = (
  checkout: CheckoutController,
  sendChange: (checkoutId: number, delivery: DeliveryParams) => Promise<string>,
) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, deliveryChoice } = checkout
    if (checkoutId === null || !deliveryChoice) throw new Error('There is no cart, or no delivery is chosen')
    try {
      const reply = await sendChange(checkoutId, toDeliveryParams(deliveryChoice))
      await loadTotalsForDelivery(checkout, deliveryChoice, 'orderResume') // the service expects this word after a discount
      return reply
    } finally {
      // After a failure, `loadTotalsForDelivery` hasn't notified the pages, although the discount may have changed.
      checkout.notifyListeners()
    }
  })

/** To remove a discount, the service requires a postal code, but ignores it. */
const addressIgnoredByService = { zipCode: '0000000' }

function sendDiscountRemovals({ usesPoints, hasVoucherOrCoupon }: CheckoutController, checkoutId: number) {
  // After a restart, the app doesn't know whether the discount comes from points or from a code, so it removes both.
  const isKindUnknown = !usesPoints && !hasVoucherOrCoupon
  const replies: Promise<string>[] = []
  if (usesPoints || isKindUnknown) replies.push(removePointsPayment(checkoutId))
  if (hasVoucherOrCoupon || isKindUnknown) replies.push(CheckoutRepository.removeCoupon(checkoutId, addressIgnoredByService))
  return Promise.all(replies)
}

function removePointsPayment(checkoutId: number) {
  const usesPoints = false
  return CheckoutRepository.setPoints(checkoutId, usesPoints, addressIgnoredByService)
}

/** Returns true if the app asked the service to remove the discount, and the cart has none now. Otherwise returns false. */
async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  const mayHaveDiscount = usesPoints || hasVoucherOrCoupon || cart.hasDiscount
  if (checkoutId === null || !mayHaveDiscount) return false // nothing to remove
  // The payment was accepted for the total with the discount.
  checkout.isPaymentValid = false
  const replies = await sendDiscountRemovals(checkout, checkoutId)
  // A refusal isn't a failure: the service refuses to remove a discount that the cart doesn't have.
  const hasFailed = replies.some(isUnreadable)
  const hasOtherCart = checkout.checkoutId !== checkoutId
  if (hasFailed || hasOtherCart) return false
  clearDiscountCode(checkout)
  // Save that the discount is gone. Otherwise the next start would remove it again, and tell the customer again.
  checkout.cart = { ...checkout.cart, hasDiscount: false }
  return true
}

/**
 * Removes the discount after a change of the cart or a restart of the app. The customer has accepted the discount for a total
 * that may have changed since. If the removal fails, the next start of the app tries again.
 */
export async function removeDiscountsAndShowNotice(checkout: CheckoutController) {
  const hadDiscount = hasKnownDiscount(checkout) // otherwise show no notice, because there may have been no discount
  const customer = scope.userController?.code
  const isRemoved = await removePointsAndCoupon(checkout).catch(() => false)
  // If the customer has signed out meanwhile, `removeDiscountsOfCustomer` tells them when they are back.
  const hasSignedOut = customer !== undefined && customer !== scope.userController.code
  if (isRemoved && hadDiscount && !hasSignedOut) showDiscountRemoved()
}

/**
 * Removes the discount of a customer who has signed out, because the next customer takes over the cart. Call this at a sign-in
 * too: if the same customer is back, they are told. A notice at the sign-out would hide the one that says that they are signed out.
 * `customerWithDiscount` is the customer who has just signed out, if they had a discount.
 */
export async function removeDiscountsOfCustomer(checkout: CheckoutController, customerWithDiscount: number | undefined) {
  // Load this module only now, because a guest who adds a product doesn't need it.
  const { encrypted } = await import('#/core/functions/Functions')
  const encryptId = (customer: number) => encrypted(String(customer))
  if (customerWithDiscount) checkout.cart = { ...checkout.cart, customerWithLostDiscount: encryptId(customerWithDiscount) }
  await changeCartAndInvalidatePayment(checkout, async () => {
    const isRemoved = await removePointsAndCoupon(checkout)
    const { code: currentCustomer } = scope.userController
    if (currentCustomer) showRemovalIfCustomerIsBack(checkout, encryptId(currentCustomer))
    // After a sign-out, the cart's page may have loaded its totals before the discount was removed.
    else if (isRemoved) await reloadTotalsAfterCartChange(checkout)
  })
}

function showRemovalIfCustomerIsBack(checkout: CheckoutController, encryptedCustomer: string) {
  const { customerWithLostDiscount, hasDiscount } = checkout.cart
  const isCustomerBack = customerWithLostDiscount === encryptedCustomer
  if (!isCustomerBack || hasDiscount) return
  checkout.cart = { ...checkout.cart, customerWithLostDiscount: undefined }
  showDiscountRemoved()
}

/** Also true if a change of the points has failed. In both cases, `CheckoutRepository` returns "Falha …" (failure). */
const isUnreadable = (reply: string) => reply.startsWith('Falha')
