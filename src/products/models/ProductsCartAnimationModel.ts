import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type ProductsCartAnimationModel = ReturnType<typeof ProductsCartAnimationModel.fromJson>

/** A product that is recommended after another one was added to the cart. The JSON of the two `origin`s has different keys. */
export const ProductsCartAnimationModel = {
  fromJson(origin: 'inspiredByNavegation' | 'buyTogether', json: unknown) {
    const { integer, text, decimal, object } = read(json)
    const isInspired = origin === 'inspiredByNavegation'
    const categoryName = isInspired
      ? object('codCategoria', category => read(category).text('categoria'))
      : object('categoria', category => read(category).text('nome'))
    return {
      id: integer('id'),
      name: text(isInspired ? 'produto' : 'nomeSku'),
      image: buildPictureUrl(text(isInspired ? 'foto1' : 'imagem1')),
      /** The cash price, or `sellingPrice` if there is no cash price. */
      price: decimal(isInspired ? 'billetPrice' : 'preco') || decimal('preco'),
      /** If this isn't empty, the customer must choose the voltage on the product's page. */
      volts: text('tensao'),
      category: categoryName ?? '',
      subCategory: object('subCategoria', subCategory => read(subCategory).text('subCategoria')) ?? '',
      brand: text('nomeMarca'),
      sellingPrice: decimal('preco'),
    }
  },
}
