/*
 * Opens the product page from a tap and reports the tap on the way. Both functions pass the
 * product's code and a card made from data at hand; they differ in who is told.
 */
import { scope } from '#/appConfig/scope'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import type { ProductShowCaseModel } from '#/products/models/home/ProductShowCaseModel'
import { toProductCardModel } from '#/products/models/home/toProductCardModel'
import { push } from '#/routes/stack'

/** Opens a product of a shelf; whoever recommended it is told. */
export function openProduct(product: ProductHomeModel) {
  // Reported before the navigation, through the product's own tracking address.
  scope.productController.clickViewProductChaordic(product.trackingUrl)
  void push('ProductDetailPage', { productId: product.codProduto, card: toProductCardModel(product) })
}

/** Opens an offer or a product that the customer knows already; the tap is recorded. */
export function openReference(product: ProductShowCaseModel, termPrice: number, seller: string | null) {
  // The price in instalments and the seller come from the caller, since this function doesn't read
  // them from the product.
  MixpanelManager.track('ProductClick', {
    'Categoria do produto': product.categoryName,
    'Marca do produto': product.brandName,
    'Nome do produto': product.name,
    'Preço a prazo': termPrice,
    'Preço a vista': product.billetPrice,
    'Sub-categoria do produto': product.subCategoryName,
    'Codigo do produto': String(product.codProduto),
    'SKU do Produto': null,
    Seller: seller,
    'Setor do produto': null,
  })
  // Has to follow `track`, so that this tap is among the events that are flushed.
  MixpanelManager.flush()
  void push('ProductDetailPage', { productId: product.codProduto, card: toProductCardModel(product) })
}
