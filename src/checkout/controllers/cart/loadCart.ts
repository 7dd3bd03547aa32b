import { scope } from '#/appConfig/scope'
import { getResumeOrder as loadProductsAndTotals } from '../operations/resume'
import { getShippingZipCode } from './getShippingZipCode'

/** The customer's code in requests for the cart while nobody is signed in. */
export const guestId = 0

/** Loads the cart of the customer or guest. Simulates its freight, except for a guest who hasn't entered a postal code. */
export function loadCart() {
  const { user } = scope.userController
  const zipCode = getShippingZipCode()
  return loadProductsAndTotals(scope.checkoutController, {
    clientId: user?.idClient ?? guestId,
    screen: 'carrinho',
    calculatesShipping: !!user || !!zipCode, // with false, the service removes the delivery from its cart
    zipCode,
  })
}
