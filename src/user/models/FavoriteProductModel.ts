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
      cashPrice: decimal('precoBoleto') || totalOfInstallments, // the service may send no cash price
      installments,
      installmentValue,
      points: integer('pontosAVista'),
      stock: decimal('estoque'),
      /** True if the product is discontinued. */
      outOfLine: flag('foraDeLinha'),
      /** What the cart needs to know if the customer adds the product to it. */
      product: CartProductModel.fromJson(json),
    }
  },
}
