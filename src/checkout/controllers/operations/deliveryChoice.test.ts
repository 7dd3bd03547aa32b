/*
 * Checks which step a customer is sent back to when something changes after they chose a delivery.
 * Each case starts from a new checkout with a chosen delivery, makes one change to the cart, the
 * checkout or the signed-in user, and then asks `findStepToRedo`.
 */
import { beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import type { CheckoutController } from '../CheckoutController'
import { ana, createCheckoutWithDelivery, drill, line, loadScreen } from '../fixtures'
import { findStepToRedo } from './deliveryChoice'

let checkout: CheckoutController

beforeEach(async () => {
  localStorage.clear()
  scope.userController = new UserController()
  const { record } = findCustomer(ana.idClient)!
  // The cases edit these addresses in place, so each test gets its own copy and the shared fixture
  // stays as it is.
  scope.userController.user = Object.assign(UserModel.fromJson(record), { addresses: structuredClone(ana.addresses) })
  checkout = await createCheckoutWithDelivery(drill)
})

const pickUp = () => loadScreen(checkout, 'opcoes-pagamento', { isPickup: true, establishmentId: 1 })
const swapMainAddress = () => {
  for (const address of scope.userController.user!.addresses) address.isMain = !address.isMain
}

// Undefined means that nothing has to be redone. The discount isn't part of the key made from
// products, quantities and warranties, so it doesn't count. The whole address is compared, so a
// new house number is enough.
test.each<[string, string | undefined, () => unknown]>([
  ['nothing', undefined, () => undefined],
  ['the discount', undefined, () => (checkout.cart = { ...checkout.cart, hasDiscount: true })],
  ['a quantity', 'cart', () => checkout.addProductToCart(line(drill, 2))],
  ['the cart’s number, but not its products,', 'cart', () => (checkout.checkoutId = 1)],
  ['the cart’s customer', 'delivery', () => (checkout.cart = { ...checkout.cart, customer: 2001 })],
  ['the main address', 'delivery', swapMainAddress],
  ['only the house number', 'delivery', () => (scope.userController.user!.mainAddress!.number = '7')],
  ['the address of a person who picks up the order', undefined, () => pickUp().then(swapMainAddress)],
])('if %s has changed, the customer has to do this step again: %s', async (_, step, change) => {
  await change()
  expect(findStepToRedo(checkout)).toBe(step)
})
