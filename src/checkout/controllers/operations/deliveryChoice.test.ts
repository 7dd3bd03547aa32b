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
  scope.userController.user = Object.assign(UserModel.fromJson(record), { addresses: structuredClone(ana.addresses) })
  checkout = await createCheckoutWithDelivery(drill)
})

const pickUp = () => loadScreen(checkout, 'opcoes-pagamento', { isPickup: true, establishmentId: 1 })
const move = () => {
  for (const address of scope.userController.user!.addresses) address.isMain = !address.isMain
}

test.each<[string, string | undefined, () => unknown]>([
  ['nothing', undefined, () => undefined],
  ['coupon and points', undefined, () => (checkout.cart = { ...checkout.cart, hasDiscount: true })],
  ['the quantity', 'cart', () => checkout.addProductToCart(line(drill, 2))],
  ['the cart, though it holds the same', 'cart', () => (checkout.checkoutId = 1)],
  ['its customer', 'delivery', () => (checkout.cart = { ...checkout.cart, customer: 2001 })],
  ['the address', 'delivery', move],
  ['something else at the same postal code', 'delivery', () => (scope.userController.user!.mainAddress!.number = '7')],
  ['the address of whoever picks it up', undefined, () => pickUp().then(move)],
])('%s has changed: the step to be done again is %s', async (_, step, change) => {
  await change()
  expect(findStepToRedo(checkout)).toBe(step)
})
