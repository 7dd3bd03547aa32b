import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/**
 * True while a payment slip isn't paid, if the service has sent a number of business days. The pages then show this number, which
 * counts from the payment, and no date.
 */
export function shouldShowBusinessDays({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  // "B" is a payment slip (boleto). The customer may pay it days later, so nobody knows the date of the delivery yet.
  const isBillet = payments[0]?.type === 'B'
  // the second step of a delivery is the approved payment, and a step has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  const areDaysKnown = businessDays !== null
  return isBillet && isPaymentPending && areDaysKnown
}

export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
