import { onTestFinished, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { AddressModel } from '#/core/models/AddressModel'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { type CatalogueProduct, findProduct } from '#sandbox/catalogue'
import { findCustomer } from '#sandbox/client/customers'
import { CheckoutController } from './CheckoutController'
import { setPayment } from './operations/payment'
import { getResumeOrder, type ResumeQuestion } from './operations/resume'

export const drill = 1001
export const grinder = 1003
export const washer = 1010
export const hammer = 1015

const { record, addresses } = findCustomer(1001)!
export const ana = Object.assign(UserModel.fromJson(record), { addresses: addresses.map(AddressModel.fromJson) })

export const line = (idProduct: number, quantity = 1): CartProductModel => ({
  idProduct,
  quantity,
  idWarranty: 0,
  ppl: null,
  title: '',
  category: '',
})

/** The shop sells a product otherwise until the test is over. */
export function changeInShop(code: number, change: Partial<CatalogueProduct>) {
  const product = findProduct(code)!
  const before = Object.fromEntries(Object.keys(change).map(key => [key, product[key as keyof CatalogueProduct]]))
  Object.assign(product, change)
  onTestFinished(() => void Object.assign(product, before))
}

/** What the service says of Ana's cart when that screen asks. */
export const look = (checkout: CheckoutController, screen: string, options: Partial<ResumeQuestion> = {}) =>
  getResumeOrder(checkout, {
    clientId: ana.idClient,
    screen,
    calculatesShipping: true,
    isSimulation: false,
    zipCode: '01310-100',
    ...options,
  })

/** Ana's cart at the payment step. */
export async function atPayment(...products: (number | CartProductModel)[]) {
  if (scope.userController?.user?.idClient !== ana.idClient) {
    scope.userController = new UserController()
    scope.userController.user = ana
  }
  const checkout = new CheckoutController()
  for (const product of products) await checkout.addProductToCart(typeof product === 'number' ? line(product) : product)
  await CheckoutRepository.updateOrder(checkout.checkoutId!, ana.idClient)
  await look(checkout, 'opcoes-pagamento')
  return checkout
}

/** The same cart with its PIX chosen: only the order is missing. */
export async function readyToOrder(...products: (number | CartProductModel)[]) {
  const checkout = await atPayment(...products)
  checkout.paymentType = 'PX'
  checkout.paymentTotalValue = checkout.totalValue
  await setPayment(checkout)
  return checkout
}

/** Lets a false clock run until the work is done, however long that takes. */
export async function inTime<T>(work: Promise<T>) {
  let isDone = false
  const ended = work.finally(() => {
    isDone = true
  })
  ended.catch(() => undefined)
  while (!isDone) {
    await vi.advanceTimersByTimeAsync(500)
    await new Promise(resolve => setImmediate(resolve))
  }
  return ended
}
