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

/**
 * Runs a change of the cart, which is loaded anew after it. That prices the freight only for a typed postal code:
 * the customer's own counts as one meanwhile, or the freight would come and go with each tap.
 */
export async function withFreight<R>(change: () => Promise<R>) {
  const { checkoutController: checkout } = scope
  const typed = checkout.zipCodeShippingSimulator
  const known = zipCodeOfCart()
  checkout.zipCodeShippingSimulator = known
  try {
    return await change()
  } finally {
    // unless the customer has typed another one
    if (checkout.zipCodeShippingSimulator === known) checkout.zipCodeShippingSimulator = typed
  }
}
