import { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { read } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { throwIfRefused } from './throwIfRefused'

export interface PaymentReply {
  response: boolean
  message: string
}

/** Whether the payment now stands on the cart, and what the service says about it; none when it fails. */
export async function setPayment(body: object, checkoutId: number, isEncrypted: boolean): Promise<PaymentReply | undefined> {
  const mark = isEncrypted ? 'encriptedData=true&' : ''
  const address = `/pagamento?${mark}${Environment.parametersDefault}`
  const answer = throwIfRefused(await post(Environment.urlCheckout, address, body, { query: { checkoutId }, timeout: 60_000 }))
  const replyOf = (json: unknown) => ({ response: read(json).flag('response'), message: read(json).code('message') })
  return answer.isOk ? answer.read().object('results', replyOf) : undefined
}

/** The plans in which the first of two cards can pay its share. */
export async function getInstallmentsFirstCards(
  valorDesconto: number,
  concedeDescontoPagamentosAVista: boolean,
  valorTotal: number,
) {
  const body = { valorTotal, valorDesconto, concedeDescontoPagamentosAVista }
  const answer = await post(Environment.urlCheckout, '/parcelamento-dois-cartoes', body)
  return (answer.isOk && answer.list('results', InstallmentsModel.fromJson)) || []
}
