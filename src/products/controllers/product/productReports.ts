/*
 * Reports product views and additions to the cart to the analytics services. `productFacts` builds
 * the properties common to both Mixpanel events, and each report spreads them first and then adds
 * its own. Nothing is returned or stored here.
 */
import { scope } from '#/appConfig/scope'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'

/** What product analytics knows of a product in every event. */
export const productFacts = (product: ProductDetailModel) => ({
  'Categoria do produto': product.categoryName,
  'Marca do produto': product.nameBrand,
  'Nome do produto': product.title,
  'Preço a prazo': product.sellingPrice,
  'Preço a vista': product.value,
  'SKU do Produto': product.idSku,
  Seller: product.marketplace ? product.marketplace.companyName : 'KVO',
  'Sub-categoria do produto': product.subCategoryName,
  'Codigo do produto': String(product.productId),
})

/**
 * One view goes to three services, each with its own format: the product's id is sent as a string,
 * and the price is `value`.
 */
export function reportView(product: ProductDetailModel) {
  const { productId, title, categoryName, value, images, ppl } = product
  analytics.logEvent('view_item', {
    currency: 'BRL',
    value,
    items: [{ item_id: String(productId), item_name: title, item_category: categoryName }],
  })
  MixpanelManager.track('ProductView', {
    ...productFacts(product),
    'Canal de Venda': 'APP',
    Device: 'APP',
    'Tipo Pessoa': scope.userController.user?.typePerson,
    produto_outlet: ppl.isOutlet,
  })
  // A product without images is reported with an empty image address instead of undefined.
  InsiderEvents.visitProduct(images[0] ?? '', title, String(productId), value)
  MixpanelManager.flush()
}

export function reportAdded(product: ProductDetailModel, quantity: number) {
  // The order matters: `productFacts` has already set 'Preço a prazo' to `sellingPrice`, and the
  // later line replaces it with `interestFreeSalePrice`. With the spread last, the event would
  // carry `sellingPrice`.
  MixpanelManager.track('AddToCart', {
    ...productFacts(product),
    'Preço a prazo': product.interestFreeSalePrice,
    Quantidade: quantity,
    Origem: 'detalhes do produto',
    'Setor do produto': null,
  })
  InsiderEvents.addProductInsiderToCart(product.images[0] ?? '', product.title, String(product.productId), product.value)
}
