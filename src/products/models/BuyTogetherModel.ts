import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read, required } from '#/core/models/read'

export type BuyTogetherModel = ReturnType<typeof BuyTogetherModel.fromJson>

/**
 * A product that the offer "Compre junto" adds to the page's own product. `buyTogetherItems` contains this product and the page's
 * own one, so the fields have the same names as in `ProductDetailModel`.
 */
export const BuyTogetherModel = {
  fromJson(json: unknown) {
    const { requiredInteger, text, decimal, object } = read(json)
    return {
      productId: requiredInteger('id'),
      title: text('nomeSku'),
      categoryName: object('categoria', category => read(category).text('nome')) ?? '',
      // a price of 0 counts as missing: `required` then throws, and "Compre junto" leaves out this product
      value: required(decimal('precoBoleto') || null),
      images: [buildPictureUrl(text('imagem1'))].filter(Boolean),
      isCheckedBuyTogether: true,
    }
  },
}
