import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'
import { deleteCartToRecover } from './savedCartRecord'

/** Leaves an empty checkout, here and in what the server remembers for this phone. */
export function reset(checkout: CheckoutController) {
  forgetCart(checkout)
  checkout.notifyListeners()
  deleteCartToRecover(checkout)
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

function forgetCart(checkout: CheckoutController) {
  checkout.checkoutId = null
  checkout.cartProducts = []
  checkout.resumeOrderModel = null
  checkout.totalValueDeadline = 0
  checkout.totalValueDeadlineOptional = 0
  checkout.subTotalValue = 0
  checkout.subTotalValueDeadline = 0
  checkout.totalGuaranteeValue = 0
  checkout.installments = []

  checkout.shippingValue = 0
  checkout.shippingCalculated = false
  checkout.deliveryOptionSelected = false
  checkout.alternativeOption = false
  checkout.pickupSelected = false
  checkout.pickupEstablishments = []
  checkout.establishmentPickup = null

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false
  checkout.usesPoints = false

  checkout.paymentType = ''
  checkout.paymentDefined = false
  checkout.paymentCards = []
  checkout.paymentTotalValue = 0
  checkout.mayHavePayment = false
}
