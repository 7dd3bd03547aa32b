import type { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'
import { PayloadPaymentWSModel } from '#/core/models/PayloadPaymentWSModel'
import { read } from '#/core/models/read'

export type PayloadStatusWebSocketModel = ReturnType<typeof PayloadStatusWebSocketModel.fromJson>

/** One message about the payments of an order. */
export const PayloadStatusWebSocketModel = {
  fromJson(json: unknown) {
    const { object, code } = read(json)
    const results = object('data', PayloadPaymentWSModel.fromJson) ?? { payments: [] }
    const { payments } = results
    return {
      /** The order's number; empty where the message doesn't say. */
      orderId: code('codigo'),
      results,
      paymentStatus: combineStatuses(payments),
      hasErrorWithCreditCardPayment:
        payments.some(payment => payment.paymentType === 'CC') && payments.some(payment => payment.status === 'CANCELADO'),
    }
  },
}

/** One status for all payments: the one that matters most to the customer. */
function combineStatuses(payments: PayloadDataWSModel[]) {
  const statuses = payments.map(payment => payment.status)
  const [first = '', second] = statuses
  if (statuses.length < 2) return first
  if (statuses.length === 2 && first === second) return first.toUpperCase()
  return ['CANCELADO', 'ATIVO', 'AUTORIZADO'].find(status => statuses.includes(status)) ?? statuses.join(',')
}
