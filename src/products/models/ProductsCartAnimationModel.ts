import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type ProductsCartAnimationModel = ReturnType<typeof ProductsCartAnimationModel.fromJson>

const keysByOrigin = {
  inspiredByNavegation: {
    name: 'produto',
    image: 'foto1',
    price: 'billetPrice',
    category: 'codCategoria',
    categoryName: 'categoria',
  },
  buyTogether: { name: 'nomeSku', image: 'imagem1', price: 'preco', category: 'categoria', categoryName: 'nome' },
}

/** A product that is recommended after another one was added to the cart. */
export const ProductsCartAnimationModel = {
  fromJson(origin: keyof typeof keysByOrigin, json: unknown) {
    const { integer, text, decimal, object } = read(json)
    const keys = keysByOrigin[origin] // the two services that recommend products name some fields differently
    const sellingPrice = decimal('preco') // the total in instalments or, for `buyTogether`, the cash price
    return {
      id: integer('id'),
      name: text(keys.name),
      image: buildPictureUrl(text(keys.image)),
      /** The cash price, or `sellingPrice` if there is no cash price. */
      price: decimal(keys.price) || sellingPrice,
      /** If this isn't empty, the customer must choose the voltage on the product's page. */
      volts: text('tensao'),
      category: object(keys.category, category => read(category).text(keys.categoryName)) ?? '',
      subCategory: object('subCategoria', subCategory => read(subCategory).text('subCategoria')) ?? '',
      brand: text('nomeMarca'),
      sellingPrice,
    }
  },
}
