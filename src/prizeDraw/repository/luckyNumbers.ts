import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'

export const fetchOrdersWithLuckyNumbers = (customer: number) =>
  toResult(
    get(Environment.urlCheckout, path`/pedido/numeros-da-sorte/cliente/${customer}`),
    answer => answer.parseList('results', PrizeDrawModel.fromJson), // each entry is an order with its lucky numbers
  )
