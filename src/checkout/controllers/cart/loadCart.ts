import { scope } from '#/appConfig/scope'
import { getResumeOrder } from '../operations/resume'
import { getShippingZipCode } from './getShippingZipCode'

/** The customer's code in requests for the cart while nobody is signed in. */
export const guestId = 0

/** Loads the cart of the customer or guest. Simulates its freight, except for a guest who hasn't entered a postal code. */
export function loadCart() {
  const { user } = scope.userController
  const zipCode = getShippingZipCode()
  // This loads the products and the totals, and stores them in the checkout.
  return getResumeOrder(scope.checkoutController, {
    clientId: user?.idClient ?? guestId,
    screen: 'carrinho',
    calculatesShipping: !!user || !!zipCode, // with false, the service removes the delivery from its cart
    zipCode,
  })
}
