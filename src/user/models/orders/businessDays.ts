import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/** True if the pages show how many business days a delivery takes, because its time begins only when the customer pays. */
export function showsBusinessDays({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) {
  // "B" is a payment slip (boleto), which the customer may pay days later
  const isBillet = payments[0]?.type === 'B'
  // the second step of a delivery is the approved payment, and a step has no code until it is reached
  const isPaymentPending = tracking[1]?.code === ''
  const areDaysKnown = businessDays !== null
  return isBillet && isPaymentPending && areDaysKnown
}

/** Returns for example "1 dia útil" or "5 dias úteis". */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
