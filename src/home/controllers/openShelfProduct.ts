import { scope } from '#/appConfig/scope'
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import type { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import { toProductCardModel } from '#/home/models/toProductCardModel'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { openProduct } from '#/products/controllers/openProduct'

export function openShelfProduct(product: ProductHomeModel) {
  // tells the recommendation service that the customer has tapped the product
  scope.productController.clickViewProductChaordic(product.trackingUrl)
  openProduct(product.codProduto, { card: toProductCardModel(product) })
}

/**
 * Opens a product and tracks the tap with Mixpanel. Used for offers of the week, and for the product at the top of the personal
 * shelves "Você visitou" and "Você quase comprou".
 */
export function trackAndOpenProduct(
  product: ProductShowCaseModel,
  { termPrice, seller }: { termPrice: number; seller: string | null },
) {
  const tapData = toMixpanelProduct({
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
  openProduct(product.codProduto, { card: toProductCardModel(product), tapData }) // tracks the tap with its data
  MixpanelManager.flush() // sends the tap at once, otherwise it would wait for other events
}
