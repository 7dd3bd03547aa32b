import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyKudoraDataModel } from '#/user/models/kudora/MyKudoraDataModel'

/** Returns the balance and the movements of the points of one customer or company. */
export function getMyPoints(code: number) {
  const noPoints = MyKudoraDataModel.fromDocument({})
  return toResult(
    get(Environment.urlPoints, path`/pontos/extrato/${code}`, { query: { trazerTodos: false } }),
    answer => answer.read('results').object('value', MyKudoraDataModel.fromDocument),
    // the value for an empty answer
    noPoints,
  )
}
