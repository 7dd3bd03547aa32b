import { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { read } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { throwIfRefused } from './throwIfRefused'

export interface PaymentReply {
  /** True if the service has accepted the payment. */
  response: boolean
  message: string
}

/**
 * Saves how to pay. Nothing is charged before the order. Throws if the service refuses with a reason, or doesn't answer. Returns
 * undefined if the service fails, or refuses without a reason.
 */
export async function setPayment(body: object, checkoutId: number, isEncrypted: boolean): Promise<PaymentReply | undefined> {
  const encryption = isEncrypted ? 'encriptedData=true&' : ''
  const query = `${encryption}${Environment.parametersDefault}&checkoutId=${checkoutId}` // "channel=app&appVersion=…&checkoutId=7"
  const answer = await post(Environment.urlCheckout, `/pagamento?${query}`, body, { timeout: 60_000 })
  throwIfRefused(answer)
  return answer.isOk ? answer.read().object('results', parseReply) : undefined
}

function parseReply(json: unknown): PaymentReply {
  const { flag, code } = read(json)
  const isAccepted = flag('response')
  return { response: isAccepted, message: code('message') }
}

/** Returns the instalment plans for one card of a payment with two cards. `valorTotal` is the amount that this card pays. */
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
