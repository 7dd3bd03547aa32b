import { CartProductModel } from '#/core/models/CartProductModel'
import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type FavoriteProductModel = ReturnType<typeof FavoriteProductModel.fromJson>

/** A product in a favourite list. The same product has another `codItem` in each list. */
export const FavoriteProductModel = {
  fromJson(json: unknown) {
    const { integer, text, decimal, flag } = read(json)
    const picture = text('foto')
    return {
      codItem: required(integer('codItem', null)),
      productId: integer('codProduto'),
      title: text('produto'),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      voltage: text('tensao'),
      /** Or what its instalments come to. */
      cashPrice: decimal('precoBoleto') || integer('qtdeParcelas') * decimal('valorParcela'),
      installments: integer('qtdeParcelas'),
      installmentValue: decimal('valorParcela'),
      points: integer('pontosAVista'),
      stock: decimal('estoque'),
      outOfLine: flag('foraDeLinha'),
      /** As the cart would have it. */
      product: CartProductModel.fromJson(json),
    }
  },
}
