import { scope } from '#/appConfig/scope'
import { getResumeOrder } from '../operations/resume'
import { getCartZipCode } from './getCartZipCode'

/** Loads the cart for whoever is signed in, its freight tried out where a postal code is known. */
export function loadCart() {
  const { user } = scope.userController
  const zipCode = getCartZipCode()
  const isPriced = !!user || !!zipCode
  return getResumeOrder(scope.checkoutController, {
    clientId: user?.idClient ?? 0,
    screen: 'carrinho',
    calculatesShipping: isPriced,
    zipCode,
  })
}
