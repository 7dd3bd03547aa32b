import type { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'
import { PayloadPaymentWSModel } from '#/core/models/PayloadPaymentWSModel'
import { read } from '#/core/models/read'

export type PayloadStatusWebSocketModel = ReturnType<typeof PayloadStatusWebSocketModel.fromJson>

/** A message from the bank about the payments of a purchase. */
export const PayloadStatusWebSocketModel = {
  fromJson(json: unknown) {
    const { object, code } = read(json)
    const results = object('data', PayloadPaymentWSModel.fromJson) ?? { payments: [] }
    const { payments } = results
    const hasCardPayment = payments.some(payment => payment.paymentType === 'CC')
    const hasRefusedPayment = payments.some(payment => payment.status === 'CANCELADO')
    return {
      /** The number of the purchase. Empty if the message has none. */
      orderId: code('codigo'),
      results,
      paymentStatus: combineStatuses(payments),
      hasErrorWithCreditCardPayment: hasCardPayment && hasRefusedPayment,
    }
  },
}

/** Returns one status for all payments of a purchase. */
function combineStatuses(payments: PayloadDataWSModel[]) {
  const statuses = payments.map(payment => payment.status)
  const [first = '', second] = statuses
  if (statuses.length < 2) return first
  const areTwoEqual = statuses.length === 2 && first === second
  if (areTwoEqual) return first.toUpperCase()
  // the status that matters most to the customer stands first in this list
  const mostImportant = ['CANCELADO', 'ATIVO', 'AUTORIZADO'].find(status => statuses.includes(status))
  return mostImportant ?? statuses.join(',')
}
