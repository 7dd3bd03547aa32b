import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MyValleysDataModel } from '#/user/models/MyValleysDataModel'

/** Returns the vouchers of one customer or company. */
export const getMyValleys = (code: number) =>
  // with `trazerTodos`, the service would add the vouchers of the customer's companies
  toResult(get(Environment.urlCheckout, path`/cliente/${code}/vales`, { query: { trazerTodos: false } }), answer =>
    answer.parseList('results', MyValleysDataModel.fromDocument),
  )
