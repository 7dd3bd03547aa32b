import type { PayloadDataWSModel } from '#/core/models/PayloadDataWSModel'
import { PayloadPaymentWSModel } from '#/core/models/PayloadPaymentWSModel'
import { read } from '#/core/models/read'

export type PayloadStatusWebSocketModel = ReturnType<typeof PayloadStatusWebSocketModel.fromJson>

/** A message from the service about the payments of a purchase. */
export const PayloadStatusWebSocketModel = {
  fromJson(json: unknown) {
    const { object, code } = read(json)
    const results = object('data', PayloadPaymentWSModel.fromJson) ?? { payments: [] }
    const { payments } = results
    const hasCardPayment = payments.some(payment => payment.paymentType === 'CC')
    const hasRefusedPayment = payments.some(payment => payment.status === 'CANCELADO')
    return {
      /** Empty if the message has none. */
      orderId: code('codigo'),
      results,
      paymentStatus: combineStatuses(payments),
      /** True if a payment is by card and a payment was refused. In spite of the name, the refused one needn't be by card. */
      hasErrorWithCreditCardPayment: hasCardPayment && hasRefusedPayment,
    }
  },
}

function combineStatuses(payments: PayloadDataWSModel[]) {
  const statuses = payments.map(payment => payment.status)
  // sorted by how much they matter to the customer: refused, waiting for the bank, being checked by the store
  const mostImportant = ['CANCELADO', 'ATIVO', 'AUTORIZADO'].find(status => statuses.includes(status))
  if (mostImportant) return mostImportant

  const [first = '', second] = statuses
  const haveBothCardsSameStatus = statuses.length === 2 && first === second
  if (haveBothCardsSameStatus) return first.toUpperCase() // "APROVADO" instead of "Aprovado,Aprovado"
  return statuses.join(',') // usually there is only one; two different ones become "APROVADO,EM PROCESSAMENTO"
}
