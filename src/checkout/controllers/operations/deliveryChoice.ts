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

/** How an order is delivered, unless the customer picks it up. */
type DeliveryMethod = 'ordinary' | 'alternative' | 'express'

/** The parameters that tell the service about each method. */
const deliveryFlags: Record<
  DeliveryMethod | 'pickup',
  { isPickup: boolean; isAlternativeOption: boolean; saveOptionZuno: boolean }
> = {
  ordinary: { isPickup: false, isAlternativeOption: false, saveOptionZuno: false },
  alternative: { isPickup: false, isAlternativeOption: true, saveOptionZuno: false },
  express: { isPickup: false, isAlternativeOption: false, saveOptionZuno: true },
  pickup: { isPickup: true, isAlternativeOption: false, saveOptionZuno: false },
}

/** What the customer has chosen at the delivery step, and for which products. Only a tap on "Continuar" creates a new one. */
export interface DeliveryChoice {
  readonly checkoutId: number
  /** The products that were shown, as `toLinesKey` returns them. */
  readonly linesKey: string
  /** The customer's code, or that of the company for which they buy. */
  readonly buyer: number
  /** The whole address, because two addresses may have the same postal code. */
  readonly destination: AddressModel | CompanyModel
  readonly zipCode: string
  /** The store, if the customer picks the order up. */
  readonly method: DeliveryMethod | EstablishmentsPickupModel
}

/** The steps to which the customer can be led back if something has changed. At the review, they only have to look again. */
export type PurchaseStep = 'cart' | 'delivery' | 'payment' | 'review'

/** Returns a text that differs if the products, quantities or warranties of two carts differ. Discounts don't change it. */
export const toLinesKey = ({ lines }: Pick<PhoneCart, 'lines'>) =>
  lines
    .map(({ idProduct, quantity, idWarranty }) => `${idProduct}: ${quantity}, ${idWarranty}`)
    .sort()
    .join('; ')

/** Returns the store where the order is picked up, or null if it is delivered. */
export const getPickupStore = (choice: DeliveryChoice | undefined) => (typeof choice?.method === 'object' ? choice.method : null)

/** Returns the parameters that describe this choice in every request to the service. */
export function toDeliveryParams({ buyer, zipCode, method }: DeliveryChoice) {
  const common = { clientId: buyer, zipCode }
  const isPickup = typeof method === 'object'
  if (isPickup) return { ...common, establishmentId: method.id, ...deliveryFlags.pickup }
  return { ...common, establishmentId: null, ...deliveryFlags[method] }
}

/** Returns false if the chosen delivery is no longer on offer: the service then answers with the ordinary one. */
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

/** Returns true if the service's cart has the chosen delivery. A request for the totals with another delivery replaces it there. */
export const isDeliveryOnServer = (choice: DeliveryChoice) => isCurrentDelivery(toDeliveryKey(choice))

/** Waits until no request is running that would replace the chosen delivery. */
export const waitForOtherDeliveryRequests = (choice: DeliveryChoice) => waitForOtherDeliveries(toDeliveryKey(choice))

/** Returns true if all fields of the two addresses are the same. */
export const isSameDestination = (one: DeliveryChoice['destination'], other: DeliveryChoice['destination'] | undefined) =>
  JSON.stringify(one) === JSON.stringify(other)

/**
 * Returns the step that the customer has to do again, because the cart, its customer or the address has changed since this choice.
 * Returns undefined if the choice is still valid.
 */
export function findStepToRedo(checkout: CheckoutController, choice = checkout.deliveryChoice): PurchaseStep | undefined {
  const { cart, checkoutId } = checkout
  const { user } = scope.userController
  if (!choice || !user) return 'delivery'
  const isSameCart = choice.checkoutId === checkoutId && choice.linesKey === toLinesKey(cart)
  if (!isSameCart) return 'cart'
  const hasOtherBuyer = cart.customer !== null && cart.customer !== choice.buyer
  if (hasOtherBuyer) return 'delivery'
  // The address of a person who picks the order up doesn't matter. That of a company does, because it is on the invoice.
  const isAddressNeeded = !getPickupStore(choice) || !user.isPerson
  const hasAddressChanged = !isSameDestination(choice.destination, getDestinations(user).main)
  return isAddressNeeded && hasAddressChanged ? 'delivery' : undefined
}
