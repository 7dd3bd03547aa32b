import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'

/** The customer's own, by order; none, not even an empty list, when the service doesn't tell. */
export async function getLucyNumbers(customer: number) {
  const answer = await get(Environment.urlCheckout, path`/pedido/numeros-da-sorte/cliente/${customer}`).catch(() => undefined)
  return answer?.isOk ? answer.list('results', PrizeDrawModel.fromJson) : undefined
}
