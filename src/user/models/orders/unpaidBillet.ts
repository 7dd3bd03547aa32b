import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/**
 * True if the payment slip (boleto) is unpaid. Pages then show the delivery time as a number of business days instead of a date,
 * because it counts from the payment.
 */
export function isBilletUnpaid({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  const isBillet = payments[0]?.type === 'B'
  // the second tracking point is the approved payment, and a point has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  // without the number of days, the pages can only show the date
  const areDaysKnown = businessDays !== null
  return isBillet && isPaymentPending && areDaysKnown
}

/** Returns for example "1 dia útil" or "5 dias úteis". */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
