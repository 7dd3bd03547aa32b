import { found, get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyKudoraDataModel } from '#/user/models/kudora/MyKudoraDataModel'

/** The points of one customer or company. */
export const getMyPoints = (code: number) =>
  found(
    get(Environment.urlPoints, path`/pontos/extrato/${code}`, { query: { trazerTodos: false } }),
    answer => answer.read('results').inner('value', MyKudoraDataModel.fromDocument),
    MyKudoraDataModel.fromDocument({}),
  )
