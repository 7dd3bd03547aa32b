import { read } from '#/core/models/read'
import { ProductHomeModel } from './ProductHomeModel'

export type ProductShowCaseModel = ReturnType<typeof ProductShowCaseModel.fromJson>

/**
 * Either an offer of the week, with empty `products`, or a personal shelf. Such a shelf recommends the similar `products` because
 * the customer has viewed or bought this product, or left it in the cart. If the service doesn't name this product, `codProduto`
 * is 0.
 */
export const ProductShowCaseModel = {
  fromJson(product: unknown, similarProducts: unknown[]) {
    const { text, object } = read(product)
    return {
      ...ProductHomeModel.fromJson(product),
      // `codCategoria` isn't only a code, but an object that also contains the category's name
      categoryName: object('codCategoria', json => read(json).text('categoria')) ?? '',
      subCategoryName: object('subCategoria', json => read(json).text('subCategoria')) ?? '',
      brandName: text('nomeMarca'),
      products: ProductHomeModel.listFromJson(similarProducts),
    }
  },
}
