import { scope } from '#/appConfig/scope'
// not through the controller, which would fetch it first: the cart's rows wait for this
import { getResumeOrder } from '#/checkout/controllers/operations/resume'

/** The postal code that the customer typed to try the freight, else the one they live or work at. */
export function zipCodeOfCart() {
  const { checkoutController, userController } = scope
  const { user } = userController
  const own = user?.typePerson === 'F' ? user.mainAddress : user?.mainCompany?.address
  return checkoutController.zipCodeShippingSimulator || own?.zipCode || ''
}

/** Loads the cart for whoever is signed in, its freight tried out where a postal code is known. */
export function loadCart() {
  const { user } = scope.userController
  const zipCode = zipCodeOfCart()
  const isPriced = !!user || !!zipCode
  return getResumeOrder(scope.checkoutController, {
    clientId: user?.idClient ?? 0,
    screen: 'carrinho',
    calculatesShipping: isPriced,
    isSimulation: isPriced,
    zipCode,
  })
}
