import { scope } from '#/appConfig/scope'

/** Returns the postal code of the last freight simulation, or else of the customer's main address. Empty if there is none. */
export function getShippingZipCode() {
  const { zipCodeShippingSimulator, user } = scope.userController
  return zipCodeShippingSimulator || user?.destination?.zipCode || ''
}
