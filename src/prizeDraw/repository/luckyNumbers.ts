import { found, get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'

/** The customer's own, by order. */
export const getLucyNumbers = (customer: number) =>
  found(get(Environment.urlCheckout, path`/pedido/numeros-da-sorte/cliente/${customer}`), answer =>
    answer.list('results', PrizeDrawModel.fromJson),
  )
