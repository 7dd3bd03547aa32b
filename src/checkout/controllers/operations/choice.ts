import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { isHeld, othersAreAnswered } from '#/checkout/repository/deliveryQuestions'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { deliveryOf } from '#/checkout/repository/resumeService'
import type { AddressModel } from '#/core/models/AddressModel'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { CheckoutController } from '../CheckoutController'
import { destinationsOf } from '../delivery/destination'

/** How an order gets to its customer, unless they pick it up. */
type Way = 'ordinary' | 'alternative' | 'express'

/** What the service is told of each. */
const toldOf: Record<Way | 'pickup', { isPickup: boolean; isAlternativeOption: boolean; saveOptionZuno: boolean }> = {
  ordinary: { isPickup: false, isAlternativeOption: false, saveOptionZuno: false },
  alternative: { isPickup: false, isAlternativeOption: true, saveOptionZuno: false },
  express: { isPickup: false, isAlternativeOption: false, saveOptionZuno: true },
  pickup: { isPickup: true, isAlternativeOption: false, saveOptionZuno: false },
}

/** What the customer has chosen for these products. Only a tap makes a new one. */
export interface Choice {
  readonly checkoutId: number
  /** The products as they were shown. */
  readonly cart: string
  readonly buyer: number
  /** The address itself: two may share a postal code. */
  readonly to: AddressModel | CompanyModel
  readonly zipCode: string
  readonly way: Way | EstablishmentsPickupModel
}

/** The steps of a purchase that the customer can be led back to; at the review they only look again. */
export type Step = 'cart' | 'delivery' | 'payment' | 'review'

/** What a cart holds; coupon, points and payment are none of it. */
export const stateOf = ({ lines }: Pick<PhoneCart, 'lines'>) =>
  lines
    .map(({ idProduct, quantity, idWarranty }) => `${idProduct}: ${quantity}, ${idWarranty}`)
    .sort()
    .join('; ')

/** Where the order is picked up; none when it is delivered. */
export const storeOf = (choice: Choice | undefined) => (typeof choice?.way === 'object' ? choice.way : null)

/** What every question and every change for this choice says of it. */
export function placeIn(choice: Choice) {
  const { buyer, zipCode, way } = choice
  const isWay = typeof way === 'string'
  return { clientId: buyer, zipCode, establishmentId: isWay ? null : way.id, ...toldOf[isWay ? way : 'pickup'] }
}

/** The service falls back to the ordinary delivery where the chosen one isn't on offer any more. */
export function isTaken(choice: Choice, resume: ResumeOrderModel) {
  const { isPickup, isAlternativeOption, saveOptionZuno } = placeIn(choice)
  return (
    resume.isPickupChecked === isPickup &&
    resume.isZunoDelivery === saveOptionZuno &&
    resume.isAlternativeOption === isAlternativeOption
  )
}

const chosenDelivery = (choice: Choice) =>
  deliveryOf({ checkoutId: choice.checkoutId, calculatesShipping: true, ...placeIn(choice) })

/** The service's cart holds the chosen delivery. Every look at the cart puts another one there. */
export const isOnCart = (choice: Choice) => isHeld(chosenDelivery(choice))

/** Ends once no such look is under way any more. */
export const looksAreOver = (choice: Choice) => othersAreAnswered(chosenDelivery(choice))

/** Whether all that is known of two places is the same. */
export const isSamePlace = (one: Choice['to'], other: Choice['to'] | undefined) => JSON.stringify(one) === JSON.stringify(other)

/** The step that has to be done again before this choice holds for the cart and its customer; none while it does. */
export function brokenStep(checkout: CheckoutController, choice = checkout.choice): Step | undefined {
  const { cart, checkoutId } = checkout
  const { user } = scope.userController
  if (!choice || !user) return 'delivery'
  if (choice.checkoutId !== checkoutId || choice.cart !== stateOf(cart)) return 'cart'
  const { main } = destinationsOf(user)
  const isTheirs = cart.customer === null || cart.customer === choice.buyer
  // a person who picks the order up may change their address meanwhile; a company's stands on the invoice
  const isThere = (storeOf(choice) && user.isPerson) || isSamePlace(choice.to, main)
  if (!isTheirs || !isThere) return 'delivery'
}
