import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import { ReviewModel } from './ReviewModel'

export type PurchasedProductModel = ReturnType<typeof PurchasedProductModel.fromJson>

/** A product that the customer has bought, with their review if they have written one. */
export const PurchasedProductModel = {
  fromJson(json: unknown) {
    const { integer, text, decimal, object } = read(json)
    return {
      codProduto: integer('codProduto'),
      nomeProduto: text('nomeProduto'),
      image: buildPictureUrl(text('foto')),
      preco: decimal('preco'),
      avaliacao: object('avaliacao', ReviewModel.fromJson),
    }
  },
}
