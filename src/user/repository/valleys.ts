import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyValleysDataModel } from '#/user/models/MyValleysDataModel'

/** The vouchers of one customer or company; none, not even an empty list, when the service doesn't tell. */
export async function getMyValleys(code: number) {
  const answer = await get(Environment.urlCheckout, path`/cliente/${code}/vales`, { query: { trazerTodos: false } })
  return answer.isOk ? answer.list('results', MyValleysDataModel.fromDocument) : undefined
}
