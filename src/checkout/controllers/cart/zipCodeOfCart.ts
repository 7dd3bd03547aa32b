import { scope } from '#/appConfig/scope'

/** The postal code that the customer typed to try the freight, else the one they live or work at. */
export function zipCodeOfCart() {
  const { zipCodeShippingSimulator, user } = scope.userController
  return zipCodeShippingSimulator || user?.destination?.zipCode || ''
}
