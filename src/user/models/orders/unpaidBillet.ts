import type { OrderDelivery } from './OrderDelivery'
import type { OrderDetailModel } from './OrderDetailModel'

/** Until a billet is confirmed nobody can name a day: the term is told in business days from then on. */
export const isBilletUnpaid = ({ payments }: OrderDetailModel, { businessDays, tracking }: OrderDelivery) =>
  businessDays !== null && payments[0]?.type === 'B' && tracking[1]?.code === ''

/** "1 dia útil", "5 dias úteis" */
export const formatBusinessDays = ({ businessDays }: OrderDelivery) =>
  `${businessDays} ${(businessDays ?? 0) < 2 ? 'dia útil' : 'dias úteis'}`
