import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { isCurrentDelivery, waitForOtherDeliveries } from '#/checkout/repository/deliveryRequests'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { getDeliveryKey } from '#/checkout/repository/resumeService'
import type { AddressModel } from '#/core/models/AddressModel'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { CheckoutController } from '../CheckoutController'
import { getDestinations } from '../delivery/destination'

/** How an order gets to its customer, unless they pick it up. */
type DeliveryMethod = 'ordinary' | 'alternative' | 'express'

/** What the service is told of each. */
const deliveryFlags: Record<
  DeliveryMethod | 'pickup',
  { isPickup: boolean; isAlternativeOption: boolean; saveOptionZuno: boolean }
> = {
  ordinary: { isPickup: false, isAlternativeOption: false, saveOptionZuno: false },
  alternative: { isPickup: false, isAlternativeOption: true, saveOptionZuno: false },
  express: { isPickup: false, isAlternativeOption: false, saveOptionZuno: true },
  pickup: { isPickup: true, isAlternativeOption: false, saveOptionZuno: false },
}

/** What the customer has chosen for these products. Only a tap makes a new one. */
export interface DeliveryChoice {
  readonly checkoutId: number
  /** The products as they were shown. */
  readonly linesSummary: string
  readonly buyer: number
  /** The address itself: two may share a postal code. */
  readonly destination: AddressModel | CompanyModel
  readonly zipCode: string
  readonly method: DeliveryMethod | EstablishmentsPickupModel
}

/** The steps of a purchase that the customer can be led back to; at the review they only look again. */
export type PurchaseStep = 'cart' | 'delivery' | 'payment' | 'review'

/** What a cart holds; coupon, points and payment are none of it. */
export const summarizeLines = ({ lines }: Pick<PhoneCart, 'lines'>) =>
  lines
    .map(({ idProduct, quantity, idWarranty }) => `${idProduct}: ${quantity}, ${idWarranty}`)
    .sort()
    .join('; ')

/** Where the order is picked up; none when it is delivered. */
export const getPickupStore = (choice: DeliveryChoice | undefined) => (typeof choice?.method === 'object' ? choice.method : null)

/** What every question and every change for this choice says of it. */
export function toDeliveryParams(choice: DeliveryChoice) {
  const { buyer, zipCode, method } = choice
  const isWay = typeof method === 'string'
  return { clientId: buyer, zipCode, establishmentId: isWay ? null : method.id, ...deliveryFlags[isWay ? method : 'pickup'] }
}

/** The service falls back to the ordinary delivery where the chosen one isn't on offer any more. */
export function isDeliveryAccepted(choice: DeliveryChoice, resume: ResumeOrderModel) {
  const { isPickup, isAlternativeOption, saveOptionZuno } = toDeliveryParams(choice)
  return (
    resume.isPickupChecked === isPickup &&
    resume.isZunoDelivery === saveOptionZuno &&
    resume.isAlternativeOption === isAlternativeOption
  )
}

const toDeliveryKey = (choice: DeliveryChoice) =>
  getDeliveryKey({ checkoutId: choice.checkoutId, calculatesShipping: true, ...toDeliveryParams(choice) })

/** The service's cart holds the chosen delivery. Every look at the cart puts another one there. */
export const isDeliveryOnServer = (choice: DeliveryChoice) => isCurrentDelivery(toDeliveryKey(choice))

/** Ends once no such look is under way any more. */
export const waitForOtherDeliveryRequests = (choice: DeliveryChoice) => waitForOtherDeliveries(toDeliveryKey(choice))

/** Whether all that is known of two places is the same. */
export const isSameDestination = (one: DeliveryChoice['destination'], other: DeliveryChoice['destination'] | undefined) =>
  JSON.stringify(one) === JSON.stringify(other)

/** The step that has to be done again before this choice holds for the cart and its customer; none while it does. */
export function findStepToRedo(checkout: CheckoutController, choice = checkout.deliveryChoice): PurchaseStep | undefined {
  const { cart, checkoutId } = checkout
  const { user } = scope.userController
  if (!choice || !user) return 'delivery'
  if (choice.checkoutId !== checkoutId || choice.linesSummary !== summarizeLines(cart)) return 'cart'
  const { main } = getDestinations(user)
  const isTheirs = cart.customer === null || cart.customer === choice.buyer
  // a person who picks the order up may change their address meanwhile; a company's stands on the invoice
  const isThere = (getPickupStore(choice) && user.isPerson) || isSameDestination(choice.destination, main)
  if (!isTheirs || !isThere) return 'delivery'
}
