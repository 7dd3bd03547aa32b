import { scope } from '#/appConfig/scope'
import type { push } from '#/routes/stack'

/** Leaves the cart for the next step, where the customer chooses the delivery anew. */
export function goToDelivery(open: typeof push) {
  const { checkoutController: checkout } = scope
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.deliveryOptionSelected = false
  checkout.pickupSelected = false
  checkout.establishmentPickup = null
  void open('OrderSelectDeliveryPage')
}
