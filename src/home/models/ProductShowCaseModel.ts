import { read } from '#/core/models/read'
import { ProductHomeModel } from './ProductHomeModel'

export type ProductShowCaseModel = ReturnType<typeof ProductShowCaseModel.fromJson>

/**
 * A personal shelf: a product that the customer has viewed, bought or left in the cart, and in `products` similar ones. If the
 * service doesn't say which product they are similar to, `codProduto` is 0. Also used for an offer of the week, whose `products`
 * are empty.
 */
export const ProductShowCaseModel = {
  fromJson(product: unknown, recommended: unknown[]) {
    // the result contains the fields of `product`, and in `products` those that are recommended because of it
    const { text, object } = read(product)
    return {
      ...ProductHomeModel.fromJson(product),
      // `codCategoria` isn't only a code, but an object that also contains the category's name
      categoryName: object('codCategoria', json => read(json).text('categoria')) ?? '',
      subCategoryName: object('subCategoria', json => read(json).text('subCategoria')) ?? '',
      brandName: text('nomeMarca'),
      products: ProductHomeModel.listFromJson(recommended),
    }
  },
}
