import { CartProductModel } from '#/core/models/CartProductModel'
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type FavoriteProductModel = ReturnType<typeof FavoriteProductModel.fromJson>

export const FavoriteProductModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, text, decimal, flag } = read(json)
    const picture = text('foto')
    const installments = integer('qtdeParcelas')
    const installmentValue = decimal('valorParcela')
    const totalOfInstallments = installments * installmentValue
    return {
      /** Identifies the entry. The same product has another `codItem` in each list. */
      codItem: requiredInteger('codItem'),
      productId: integer('codProduto'),
      title: text('produto'),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      voltage: text('tensao'),
      cashPrice: decimal('precoBoleto') || totalOfInstallments,
      installments,
      installmentValue,
      points: integer('pontosAVista'),
      stock: decimal('estoque'),
      /** True if the product is discontinued. */
      outOfLine: flag('foraDeLinha'),
      product: CartProductModel.fromJson(json),
    }
  },
}
