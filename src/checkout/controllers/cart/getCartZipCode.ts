import { scope } from '#/appConfig/scope'

/** The postal code that the customer typed to try the freight, else the one they live or work at. */
export function getCartZipCode() {
  const { zipCodeShippingSimulator, user } = scope.userController
  return zipCodeShippingSimulator || user?.destination?.zipCode || ''
}
