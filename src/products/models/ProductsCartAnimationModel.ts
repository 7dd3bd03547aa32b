import { read } from '#/core/models/read'
import { storePictureUrl } from '#/core/models/storePictures'

export type ProductsCartAnimationModel = ReturnType<typeof ProductsCartAnimationModel.fromJson>

/** A product recommended beside the one just put into the cart. Its two sources name some keys differently. */
export const ProductsCartAnimationModel = {
  fromJson(origin: 'inspiredByNavegation' | 'buyTogether', json: unknown) {
    const { integer, text, decimal, object } = read(json)
    const isInspired = origin === 'inspiredByNavegation'
    return {
      id: integer('id'),
      name: text(isInspired ? 'produto' : 'nomeSku'),
      image: storePictureUrl(text(isInspired ? 'foto1' : 'imagem1')),
      /** The cash price, if it has one. */
      price: decimal(isInspired ? 'billetPrice' : 'preco') || decimal('preco'),
      /** Not empty when the voltage must be chosen on the product's own page. */
      volts: text('tensao'),
      category:
        (isInspired
          ? object('codCategoria', category => read(category).text('categoria'))
          : object('categoria', category => read(category).text('nome'))) ?? '',
      subCategory: object('subCategoria', subCategory => read(subCategory).text('subCategoria')) ?? '',
      brand: text('nomeMarca'),
      sellingPrice: decimal('preco'),
    }
  },
}
