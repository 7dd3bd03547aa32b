import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read, required } from '#/core/models/read'

export type BuyTogetherModel = ReturnType<typeof BuyTogetherModel.fromJson>

/**
 * A product that the store offers together with the one on the page ("Compre junto"). Both are in the list `buyTogetherItems`, so
 * their fields have the same names.
 */
export const BuyTogetherModel = {
  fromJson(json: unknown) {
    const { requiredInteger, text, decimal, object } = read(json)
    return {
      productId: requiredInteger('id'),
      title: text('nomeSku'),
      categoryName: object('categoria', category => read(category).text('nome')) ?? '',
      // if the price is missing or 0, `required` throws, and the offer leaves out this product
      value: required(decimal('precoBoleto') || null),
      images: [buildPictureUrl(text('imagem1'))].filter(Boolean),
      isCheckedBuyTogether: true,
    }
  },
}
