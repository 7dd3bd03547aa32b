import { scope } from '#/appConfig/scope'
import { type DeliveriesResumeOrderModel, parseForecast } from '#/checkout/models/DeliveriesResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { parseServerDate } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { type DeliveryChoice, isDeliveryAccepted } from './deliveryChoice'

type Period = Pick<DeliveriesResumeOrderModel, 'minDate' | 'maxDate'>

/** Two deliveries have the same key if they arrive on the same days. Undefined unless the service names all days. */
export function toDatesKey(periods: (Period | undefined)[]) {
  const areDatesKnown = periods.length > 0 && periods.every(period => period?.minDate && period.maxDate)
  if (!areDatesKnown) return undefined
  // The service may list the deliveries in any order, or products that arrive on the same day as one or as two deliveries.
  const keys = new Set(periods.map(period => JSON.stringify([period!.minDate, period!.maxDate])))
  return [...keys].sort().join()
}

export function toPickupDateKey(store: EstablishmentsPickupModel | undefined) {
  const day = parseServerDate(store?.estimatedPickupDate)
  return toDatesKey([{ minDate: day, maxDate: day }])
}

/**
 * Returns true if the latest totals name other dates than those that the customer has chosen. The caller must then tell them, and
 * show the delivery options again. The same difference counts only once, because a service may always name other dates in the
 * totals than in the options: otherwise nobody could pay there.
 */
export function takeDateChange(choice = scope.checkoutController.deliveryChoice) {
  const { totalsForDelivery, shownDateChanges } = scope.checkoutController
  // If the delivery itself has changed, its dates can't be compared. The customer is told about that elsewhere.
  if (!choice || !totalsForDelivery || !isDeliveryAccepted(choice, totalsForDelivery)) return false
  const currentDatesKey = getDatesKey(choice, totalsForDelivery)
  const areDatesKnown = !!choice.datesKey && !!currentDatesKey
  if (!areDatesKnown || choice.datesKey === currentDatesKey) return false
  const change = `${choice.datesKey} → ${currentDatesKey}`
  const isNew = !shownDateChanges.has(change)
  shownDateChanges.add(change)
  return isNew
}

function getDatesKey(
  { pickupStore }: DeliveryChoice,
  { establishmentsPickup, chosenOptionDeliveries, deliveries }: ResumeOrderModel,
) {
  if (pickupStore) return toPickupDateKey(establishmentsPickup.find(({ id }) => id === pickupStore.id))
  // The order review shows the dates of `chosenOptionDeliveries`. The service may leave them out.
  return toDatesKey(chosenOptionDeliveries.map(delivery => parseForecast(delivery))) ?? toDatesKey(deliveries)
}
