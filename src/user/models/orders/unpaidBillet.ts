import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/**
 * True if the payment slip (boleto) is unpaid. The delivery time counts from the payment, so pages then show a number of business
 * days instead of a date.
 */
export function isBilletUnpaid({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  const isBillet = payments[0]?.type === 'B'
  // the second step of a delivery is the approved payment, and a step has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  // without the number of days, the pages can only show the date
  const areDaysKnown = businessDays !== null
  return isBillet && isPaymentPending && areDaysKnown
}

/** Returns for example "1 dia útil" or "5 dias úteis". */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
