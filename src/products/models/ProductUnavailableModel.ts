import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { buildPictureUrls, readPictureFileName } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type ProductUnavailableModel = ReturnType<typeof ProductUnavailableModel.fromJson>

/** The few facts that the service still has about a product that the store no longer sells. */
export const ProductUnavailableModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, decimal, text, object, list } = read(json)
    return {
      productId: requiredInteger('id'),
      idSku: requiredInteger('idSku'),
      subCategoryId: integer('codSubCategoria'),
      title: text('nome'),
      nameBrand: text('nomeMarca'),
      /** Despite its name, the average rating, from 0 to 5. */
      amountOfEvaluation: decimal('avaliacaoQtde'),
      /** The number of ratings, not their sum. */
      totalRating: decimal('avaliacaoTotal'),
      mktplaceIn: object('mktplaceIn', MarketplaceModel.fromJson),
      images: buildPictureUrls(list('imagens', readPictureFileName)),
    }
  },
}
