import { scope } from '#/appConfig/scope'
import { getResumeOrder } from '../operations/resume'
import { getShippingZipCode } from './getShippingZipCode'

/** Loads the cart of the customer or guest. Simulates its freight, except for a guest who hasn't entered a postal code. */
export function loadCart() {
  const { user } = scope.userController
  const zipCode = getShippingZipCode()
  return getResumeOrder(scope.checkoutController, {
    clientId: user?.idClient ?? 0,
    screen: 'carrinho',
    calculatesShipping: !!user || !!zipCode,
    zipCode,
  })
}
