import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { isCurrentDelivery, waitForConflictingRequests } from '#/checkout/repository/deliveryRequests'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { getDeliveryRequestKey } from '#/checkout/repository/resumeService'
import type { AddressModel } from '#/core/models/AddressModel'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import type { CheckoutController } from '../CheckoutController'
import { getMainDestination } from '../delivery/destination'

/** How the requests to the service describe each kind of delivery. */
const deliveryFlags = {
  ordinary: { isPickup: false, isAlternativeOption: false, saveOptionZuno: false },
  alternative: { isPickup: false, isAlternativeOption: true, saveOptionZuno: false },
  express: { isPickup: false, isAlternativeOption: false, saveOptionZuno: true },
  pickup: { isPickup: true, isAlternativeOption: false, saveOptionZuno: false },
}

/** What the customer chose when they tapped "Continuar a compra" (continue) at the delivery step. A sign-out clears it. */
export interface DeliveryChoice {
  readonly checkoutId: number
  /** The products that the delivery step showed, as `toLinesKey` returns them. The cart may have changed since. */
  readonly linesKey: string
  /** The code of the customer, or of the company for which they buy. */
  readonly buyer: number
  /** Kept to notice if the address changes. The postal code isn't enough for that, because two addresses may share it. */
  readonly destination: AddressModel | CompanyModel
  readonly zipCode: string
  readonly method: keyof typeof deliveryFlags
  /** Where the customer picks the order up. Null for the other methods. */
  readonly pickupStore: EstablishmentsPickupModel | null
  /** The dates that the delivery step has shown, as `toDatesKey` returns them. Undefined if the service named none. */
  readonly datesKey: string | undefined
}

/** A step before the order review, to which the customer can return. */
export type EarlierStep = 'cart' | 'delivery' | 'payment'
/** The step that the customer has to do again because the order has changed. At the "review", they only check the order again. */
export type PurchaseStep = EarlierStep | 'review'

/** Two carts have the same key if they have the same products, quantities and warranties. */
export const toLinesKey = ({ lines }: Pick<PhoneCart, 'lines'>) =>
  lines
    .map(({ idProduct, quantity, idWarranty }) => `${idProduct}: ${quantity}, ${idWarranty}`)
    .sort()
    .join('; ')

export type DeliveryParams = ReturnType<typeof toDeliveryParams>

export const toDeliveryParams = ({ buyer, zipCode, method, pickupStore }: DeliveryChoice) => ({
  clientId: buyer,
  zipCode,
  establishmentId: pickupStore?.id ?? null,
  ...deliveryFlags[method],
})

/** Returns false if the chosen delivery isn't on offer any more: the service then sends totals for the ordinary delivery. */
export function isDeliveryAccepted(choice: DeliveryChoice, totals: ResumeOrderModel) {
  const { isPickup, isAlternativeOption, saveOptionZuno: isExpress } = toDeliveryParams(choice)
  // For the ordinary delivery, all three are false.
  return (
    totals.isPickupChecked === isPickup &&
    totals.isAlternativeOption === isAlternativeOption &&
    totals.isZunoDelivery === isExpress
  )
}

const toDeliveryKey = (choice: DeliveryChoice) =>
  getDeliveryRequestKey({ checkoutId: choice.checkoutId, calculatesShipping: true, ...toDeliveryParams(choice) })

/** Returns true if the service's cart is known to have the chosen delivery. Other requests for the totals may replace it. */
export const isDeliveryOnServer = (choice: DeliveryChoice) => isCurrentDelivery(toDeliveryKey(choice))

/** Another request may still be giving the cart a different delivery. Waits until it has finished. */
export const waitForOtherDeliveryRequests = (choice: DeliveryChoice) => waitForConflictingRequests(toDeliveryKey(choice))

export const isSameDestination = (one: DeliveryChoice['destination'], other: DeliveryChoice['destination'] | undefined) =>
  JSON.stringify(one) === JSON.stringify(other)

/** Returns the step to redo if the cart, its customer or the address has changed since the delivery was chosen. */
export function findStepToRedo(checkout: CheckoutController, choice = checkout.deliveryChoice): EarlierStep | undefined {
  const { cart, checkoutId } = checkout
  const { user } = scope.userController
  if (!choice || !user) return 'delivery'
  const hasCartChanged = choice.checkoutId !== checkoutId || choice.linesKey !== toLinesKey(cart)
  if (hasCartChanged) return 'cart'
  const hasOtherBuyer = cart.customer !== null && cart.customer !== choice.buyer
  if (hasOtherBuyer || hasRequiredAddressChanged(choice, user)) return 'delivery'
}

function hasRequiredAddressChanged(choice: DeliveryChoice, user: UserModel) {
  // A person who picks the order up needs no address. A company does, because its address is on the invoice.
  const isPickupByPerson = choice.method === 'pickup' && user.isPerson
  if (isPickupByPerson) return false
  const currentDestination = getMainDestination(user) // every order goes to the main address
  return !isSameDestination(choice.destination, currentDestination)
}
