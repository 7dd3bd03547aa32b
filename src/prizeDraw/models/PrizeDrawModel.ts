import { read } from '#/core/models/read'

export type PrizeDrawModel = ReturnType<typeof PrizeDrawModel.fromJson>

/** An order and the lucky numbers that it has earned. */
export const PrizeDrawModel = {
  fromJson(json: unknown) {
    const { requiredInteger, list } = read(json)
    return {
      orderId: requiredInteger('codPedido'),
      // the service writes some numbers with a dash, but customers search for the digits only
      luckyNumbers: list('numerosDaSorte', number => String(number).replaceAll('-', '')),
    }
  },
}
