import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/** Returns true while the payment of a billet isn't confirmed. Until then only the number of business days is known, no date. */
export function isBilletUnpaid({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  // the second tracking point is the approved payment, which has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  return businessDays !== null && payments[0]?.type === 'B' && isPaymentPending
}

/** Returns for example "1 dia útil" or "5 dias úteis". */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
