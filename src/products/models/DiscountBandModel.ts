import { read, required } from '#/core/models/read'

/** The price of one unit when so many are bought together. */
export const DiscountBandModel = {
  fromJson(json: unknown) {
    const { integer, decimal } = read(json)
    return {
      qtdeInicio: integer('qtdeInicio'),
      qtdeFim: integer('qtdeFim'),
      precoAVista: required(decimal('precoAVista') || null),
      percentualDesconto: decimal('percentualDesconto'),
    }
  },
}
