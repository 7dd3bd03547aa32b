import { onTestFinished, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { Screen } from '#/checkout/repository/resumeService'
import { AddressModel } from '#/core/models/AddressModel'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { UserModel } from '#/core/models/UserModel'
import { push, replaceAll } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { type CatalogueProduct, findProduct } from '#sandbox/catalogue'
import { findCustomer } from '#sandbox/client/customers'
import { addEntry } from '#sandbox/favorites/entries'
import { CheckoutController } from './CheckoutController'
import { getMainDestination } from './delivery/destination'
import { toLinesKey } from './operations/deliveryChoice'
import { setPayment } from './operations/payment'
import { getResumeOrder, loadTotalsForDelivery, type ResumeParams } from './operations/resume'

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

/** Adds a product to a favourite list, and returns its entry. */
export const listEntry = (product: number, quantity = 1) => ({
  codItem: addEntry(product, quantity).id,
  product: line(product, quantity),
  cashPrice: 0,
})

/** Returns Ana's card as she types it: the shop doesn't know its brand yet. */
export const createCardOfAna = (more: Partial<CreditCartModel> = {}) =>
  CreditCartModel.create({
    cardNumber: '4929771233004585',
    monthCard: '05',
    yearCard: '2040',
    nameCard: 'ANA S LIMA',
    cardDocument: '52998224725',
    phoneCard: '11987654321',
    cvvCard: '739',
    ...more,
  })

/** Changes a product of the shop until the end of the test. */
export function changeProduct(code: number, change: Partial<CatalogueProduct>) {
  const product = findProduct(code)!
  const before = Object.fromEntries(Object.keys(change).map(key => [key, product[key as keyof CatalogueProduct]]))
  Object.assign(product, change)
  onTestFinished(() => void Object.assign(product, before))
}

/** Loads the totals of Ana's cart as the given screen does. From the payment step on, `options` also become her `deliveryChoice`. */
export async function loadScreen(checkout: CheckoutController, screen: Screen, options: Partial<ResumeParams> = {}) {
  const params = { clientId: ana.idClient, calculatesShipping: true, zipCode: '01310100', ...options }
  if (screensAfterDelivery.includes(screen))
    await loadTotalsForDelivery(checkout, chooseDelivery(checkout, params), screen, options.step)
  else await getResumeOrder(checkout, { ...params, screen })
}

const screensAfterDelivery: Screen[] = ['opcoes-pagamento', 'resumeOrder', 'orderResume']

function chooseDelivery(checkout: CheckoutController, params: Omit<ResumeParams, 'screen'>) {
  const { checkoutId, cart, pickupEstablishments } = checkout
  const { clientId: buyer, zipCode, isPickup, establishmentId: id, saveOptionZuno } = params
  const pickupStore = pickupEstablishments.find(each => each.id === id) ?? EstablishmentsPickupModel.fromJson({ id })
  const deliveryMethod = saveOptionZuno ? 'express' : 'ordinary'
  checkout.deliveryChoice = {
    checkoutId: checkoutId!,
    linesKey: toLinesKey(cart),
    buyer,
    destination: structuredClone(getMainDestination(scope.userController?.user ?? ana)!),
    zipCode,
    method: isPickup ? 'pickup' : deliveryMethod,
    pickupStore: isPickup ? pickupStore : null,
    datesKey: undefined,
  }
  return checkout.deliveryChoice
}

/** Signs Ana in on a phone where nobody was signed in before. */
export function signInAna() {
  scope.userController = new UserController()
  scope.userController.user = ana
}

export function signOut() {
  scope.userController.user = undefined
  scope.userController.notifyListeners()
}

/** Opens the pages of a purchase with the given checkout: the cart, the delivery step and then `steps`. */
export function openPages(checkout: CheckoutController, ...steps: ('Paymentpage' | 'OrderSummaryPage')[]) {
  scope.checkoutController = checkout
  void replaceAll('CartPage')
  for (const page of ['OrderSelectDeliveryPage', ...steps] as const) void push(page)
  return checkout
}

/** Returns a checkout with Ana's cart at the payment step: the delivery is chosen, and there is no payment yet. */
export async function createCheckoutWithDelivery(...products: (number | CartProductModel)[]) {
  if (scope.userController?.user?.idClient !== ana.idClient) signInAna()
  const checkout = new CheckoutController()
  for (const product of products) await checkout.addProductToCart(typeof product === 'number' ? line(product) : product)
  await CheckoutRepository.updateOrder(checkout.checkoutId!, ana.idClient)
  await loadScreen(checkout, 'opcoes-pagamento')
  return checkout
}

/** Like `createCheckoutWithDelivery`, and PIX is chosen too: only the order is missing. */
export async function createCheckoutWithPayment(...products: (number | CartProductModel)[]) {
  const checkout = await createCheckoutWithDelivery(...products)
  await setPayment(checkout, 'PX')
  return checkout
}

/** Moves the fake clock on until the work is done, however much time that takes. */
export async function advanceClockUntilDone<T>(work: Promise<T>) {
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
