import { scope } from '#/appConfig/scope'

/** The postal code that the customer typed to try the freight, else the one they live or work at. */
export function zipCodeOfCart() {
  const { checkoutController, userController } = scope
  return checkoutController.zipCodeShippingSimulator || userController.user?.destination?.zipCode || ''
}
