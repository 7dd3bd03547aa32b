import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyKudoraDataModel } from '#/user/models/kudora/MyKudoraDataModel'

/** Returns how many loyalty points a customer or company has, and when they were earned and spent. */
export function getMyPoints(customer: number) {
  const noPoints = MyKudoraDataModel.fromDocument({})
  return toResult(
    get(Environment.urlPoints, path`/pontos/extrato/${customer}`, { query: { trazerTodos: false } }),
    answer => answer.read('results').object('value', MyKudoraDataModel.fromDocument),
    noPoints, // the result if the service answers with "not found" (404)
  )
}
