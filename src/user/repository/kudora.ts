import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyKudoraDataModel } from '#/user/models/kudora/MyKudoraDataModel'

/** Returns the points of one customer or company. */
export const getMyPoints = (code: number) =>
  toResult(
    get(Environment.urlPoints, path`/pontos/extrato/${code}`, { query: { trazerTodos: false } }),
    answer => answer.read('results').object('value', MyKudoraDataModel.fromDocument),
    MyKudoraDataModel.fromDocument({}),
  )
