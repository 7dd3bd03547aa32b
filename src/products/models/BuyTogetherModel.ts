import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read, required } from '#/core/models/read'

export type BuyTogetherModel = ReturnType<typeof BuyTogetherModel.fromJson>

/** A product that is offered with another one. Both are in one list, so the fields are named as in `ProductDetailModel`. */
export const BuyTogetherModel = {
  fromJson(json: unknown) {
    const { requiredInteger, text, decimal, object } = read(json)
    return {
      productId: requiredInteger('id'),
      title: text('nomeSku'),
      categoryName: object('categoria', category => read(category).text('nome')) ?? '',
      // `required` throws if there is no price, so that the offer leaves out this product
      value: required(decimal('precoBoleto') || null),
      images: [buildPictureUrl(text('imagem1'))].filter(Boolean),
      isCheckedBuyTogether: true,
    }
  },
}
