import { formatWorkingDays } from '#/core/functions/dates'
import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/**
 * True if the customer still has to pay a payment slip, and the service has sent how many business days the delivery takes after
 * the payment. The pages then show this number instead of a date.
 */
export function shouldShowBusinessDays({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  // "B" is a payment slip (boleto). The customer may pay it days later, so nobody knows the date of the delivery yet.
  const isBillet = payments[0]?.type === 'B'
  // the second step of a delivery is the approved payment, and a step has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  const areDaysKnown = businessDays !== null
  return isBillet && isPaymentPending && areDaysKnown
}

/** Call this only if `shouldShowBusinessDays` returns true. */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) => formatWorkingDays(businessDays!)
