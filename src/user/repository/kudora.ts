import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyKudoraDataModel } from '#/user/models/kudora/MyKudoraDataModel'

/** The points of one customer or company; none when the service doesn't tell. */
export async function getMyPoints(code: number) {
  const query = { trazerTodos: false }
  const answer = await get(Environment.urlPoints, path`/pontos/extrato/${code}`, { query }).catch(() => undefined)
  return answer?.isOk ? answer.read('results').inner('value', MyKudoraDataModel.fromDocument) : undefined
}
