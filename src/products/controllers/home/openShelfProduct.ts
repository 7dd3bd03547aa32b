import { scope } from '#/appConfig/scope'
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { openProduct } from '#/products/controllers/openProduct'
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import type { ProductShowCaseModel } from '#/products/models/home/ProductShowCaseModel'
import { toProductCardModel } from '#/products/models/home/toProductCardModel'

/** Opens a product of a shelf; whoever recommended it is told. */
export function openShelfProduct(product: ProductHomeModel) {
  scope.productController.clickViewProductChaordic(product.trackingUrl)
  openProduct(product.codProduto, { card: toProductCardModel(product) })
}

/** Opens an offer or a product that the customer knows already; the tap is recorded. */
export function trackAndOpenProduct(product: ProductShowCaseModel, termPrice: number, seller: string | null) {
  const mixpanelProduct = toMixpanelProduct({
    code: product.codProduto,
    name: product.name,
    brand: product.brandName,
    category: product.categoryName,
    subCategory: product.subCategoryName,
    cashPrice: product.billetPrice,
    termPrice,
    seller,
    sector: null,
  })
  openProduct(product.codProduto, { card: toProductCardModel(product), mixpanelProduct })
  MixpanelManager.flush()
}
