/*
 * Sends what customers do with a product to analytics: viewing it, sharing it and adding it to the
 * cart. Two mappers bring the differently named fields of the product models into the one shape
 * that `toMixpanelProduct` takes, and the view and cart events build on the first of them. The
 * customer's type and the checkout id are read from `scope` at the moment of the event.
 */
import { scope } from '#/appConfig/scope'
import { toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'

/**
 * Freight tracking spreads these properties into its event too, so a change here affects more than
 * the events below.
 */
export const toMixpanelProductDetail = (product: ProductDetailModel) =>
  toMixpanelProduct({
    code: product.productId,
    name: product.title,
    brand: product.nameBrand,
    category: product.categoryName,
    subCategory: product.subCategoryName,
    cashPrice: product.value,
    termPrice: product.sellingPrice,
    sku: product.idSku,
    seller: product.marketplace ? product.marketplace.companyName : 'KVO', // the store itself
  })

export const toMixpanelRecommendedProduct = (product: ProductsCartAnimationModel) =>
  toMixpanelProduct({
    code: product.id,
    name: product.name,
    brand: product.brand,
    category: product.category,
    subCategory: product.subCategory,
    cashPrice: product.price,
    termPrice: product.sellingPrice, // the total in instalments
    sector: null,
  })

/**
 * `loadRelatedAndReportView` calls this after each successful load, including a reload for another
 * quantity. Going from 1 to 2 units therefore reports a second view.
 */
export function trackProductView(product: ProductDetailModel) {
  const { productId, title, categoryName, value, images, ppl } = product
  analytics.logEvent('view_item', {
    currency: 'BRL',
    value,
    items: [{ item_id: String(productId), item_name: title, item_category: categoryName }],
  })
  // The optional chaining leaves 'Tipo Pessoa' undefined while `scope` holds no user.
  MixpanelManager.track('ProductView', {
    ...toMixpanelProductDetail(product),
    'Canal de Venda': 'APP',
    Device: 'APP',
    'Tipo Pessoa': scope.userController.user?.typePerson,
    produto_outlet: ppl.isOutlet,
  })
  // `images` may be empty, hence the fallback to an empty text.
  InsiderEvents.visitProduct(images[0] ?? '', title, String(productId), value)
  MixpanelManager.flush()
}

/**
 * Without a checkout, 'Checkout ID' is an empty text; `String` alone would send "undefined" or
 * "null".
 */
export const trackShare = (productId: number) =>
  MixpanelManager.track('share_item_click', {
    'Canal de Venda': 'APP',
    Device: 'APP',
    'Checkout ID': String(scope.checkoutController.checkoutId ?? ''),
    'Codigo do produto': String(productId),
    'Tipo Pessoa': scope.userController.user?.typePerson,
    Origem: 'Whatsapp', // analytics expects this for every way of sharing
  })

export function trackAddToCart(product: ProductDetailModel, quantity: number) {
  // Keep the spread first: properties listed after it win over any of the same name, so the term
  // price sent here is `interestFreeSalePrice`.
  MixpanelManager.track('AddToCart', {
    ...toMixpanelProductDetail(product),
    'Preço a prazo': product.interestFreeSalePrice,
    Quantidade: quantity,
    Origem: 'detalhes do produto',
    'Setor do produto': null, // analytics expects this property, but the product's data doesn't contain the sector
  })
  // The quantity isn't passed on here: when 3 units are added, only the Mixpanel event says so.
  InsiderEvents.addProductInsiderToCart(product.images[0] ?? '', product.title, String(product.productId), product.value)
}
