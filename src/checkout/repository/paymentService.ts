import { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { read } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { throwIfRefusedWithReason } from './throwIfRefusedWithReason'

export interface PaymentReply {
  /** True if the service has accepted the payment. */
  response: boolean
  message: string
}

/**
 * Saves how to pay. Nothing is charged before the order. Throws if no answer comes, if the cart is gone, or if the service
 * refuses with a reason. Returns undefined after any other answer with an error status, or if the answer is unreadable.
 */
export async function setPayment(body: object, checkoutId: number, isEncrypted: boolean): Promise<PaymentReply | undefined> {
  const { parametersDefault } = Environment // "channel=app&appVersion=…&device=…"
  const parameters = isEncrypted ? `encriptedData=true&${parametersDefault}` : parametersDefault
  const answer = await post(Environment.urlCheckout, `/pagamento?${parameters}`, body, { query: { checkoutId }, timeout: 60_000 })
  throwIfRefusedWithReason(answer)
  if (!answer.isOk) return undefined // the service has failed, or refuses without a reason
  return answer.read().object('results', parseReply)
}

function parseReply(json: unknown): PaymentReply {
  const { flag, code: textOrNumber } = read(json)
  const isAccepted = flag('response')
  return { response: isAccepted, message: textOrNumber('message') }
}

/** In spite of its name, returns the instalment plans for either of two cards. `valorTotal` is the amount that this card pays. */
export async function getInstallmentsFirstCards(
  valorDesconto: number,
  concedeDescontoPagamentosAVista: boolean,
  valorTotal: number,
) {
  const body = { valorTotal, valorDesconto, concedeDescontoPagamentosAVista }
  const answer = await post(Environment.urlCheckout, '/parcelamento-dois-cartoes', body)
  if (!answer.isOk) return []
  return answer.parseList('results', InstallmentsModel.fromJson) ?? []
}
