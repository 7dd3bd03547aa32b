import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/**
 * Returns true while the payment of a billet isn't confirmed. Until then, the date of the delivery isn't known, but only how many
 * business days it will take.
 */
export function isBilletUnpaid({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  const isBillet = payments[0]?.type === 'B'
  const approvedPaymentPoint = tracking[1]
  // a tracking point has no code until it is reached
  const isPaymentPending = approvedPaymentPoint?.code === ''
  return isBillet && isPaymentPending && businessDays !== null
}

/** Returns for example "1 dia útil" or "5 dias úteis". */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
