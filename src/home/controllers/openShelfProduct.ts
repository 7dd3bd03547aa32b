import { scope } from '#/appConfig/scope'
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import type { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import { toProductCardModel } from '#/home/models/toProductCardModel'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { openProduct } from '#/products/controllers/openProduct'

/** Opens a product of a shelf, and reports the tap to the recommendation service. */
export function openShelfProduct(product: ProductHomeModel) {
  scope.productController.clickViewProductChaordic(product.trackingUrl)
  openProduct(product.codProduto, { card: toProductCardModel(product) })
}

/** Opens an offer of the week, or the product on which a personal shelf is based, and tracks the tap with Mixpanel. */
export function trackAndOpenProduct(
  product: ProductShowCaseModel,
  { termPrice, seller }: { termPrice: number; seller: string | null },
) {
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
  // also tracks the tap, because it gets `mixpanelProduct`
  openProduct(product.codProduto, { card: toProductCardModel(product), mixpanelProduct })
  MixpanelManager.flush()
}
