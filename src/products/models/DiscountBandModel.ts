import { read, required } from '#/core/models/read'

/** The price per unit for customers who buy between `qtdeInicio` and `qtdeFim` units. */
export const DiscountBandModel = {
  fromJson(json: unknown) {
    const { integer, decimal } = read(json)
    return {
      qtdeInicio: integer('qtdeInicio'),
      qtdeFim: integer('qtdeFim'),
      // a price of 0 counts as missing: `required` then throws, and the page leaves out this range of quantities
      precoAVista: required(decimal('precoAVista') || null),
      percentualDesconto: decimal('percentualDesconto'),
    }
  },
}
