import { read } from '#/core/models/read'
import { ProductHomeModel } from './ProductHomeModel'

export type ProductShowCaseModel = ReturnType<typeof ProductShowCaseModel.fromJson>

/**
 * A product and, in `products`, others that are recommended because of it. `codProduto` is 0 if the recommendation isn't based on
 * a product. For an offer of the week, `products` is empty.
 */
export const ProductShowCaseModel = {
  fromJson(product: unknown, recommended: unknown[]) {
    const { text, object } = read(product)
    return {
      ...ProductHomeModel.fromJson(product),
      categoryName: object('codCategoria', json => read(json).text('categoria')) ?? '',
      subCategoryName: object('subCategoria', json => read(json).text('subCategoria')) ?? '',
      brandName: text('nomeMarca'),
      products: ProductHomeModel.listFromJson(recommended),
    }
  },
}
