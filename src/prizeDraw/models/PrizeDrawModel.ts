import { read, required } from '#/core/models/read'

export type PrizeDrawModel = ReturnType<typeof PrizeDrawModel.fromJson>

/** The lucky numbers that one order has earned. */
export const PrizeDrawModel = {
  fromJson(json: unknown) {
    const { integer, list } = read(json)
    return {
      orderId: required(integer('codPedido', null)),
      // some are written with a dash
      luckyNumbers: list('numerosDaSorte', number => String(number).replaceAll('-', '')),
    }
  },
}
