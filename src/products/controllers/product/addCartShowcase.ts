import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { addUnitsToCart, showCartLimitDialog, showCartRefusal } from './addUnitsToCart'
import { toMixpanelRecommendedProduct } from './productTracking'

/** Adds one unit of a recommended product to the cart. Returns false, after a notice, if the cart doesn't take it. */
export async function addCartShowcase(product: ProductsCartAnimationModel) {
  const { id, name, category, price } = product
  MixpanelManager.track('add_to_cart_showcase', {
    ...toMixpanelRecommendedProduct(product),
    'Categoria do produto': category || null,
    Quantidade: 1,
    Origem: 'Vitrine Aproveite e Leve também na detalhe de produto',
  })
  const cartLine = await addUnitsToCart({ productId: id, title: name, categoryName: category, value: price }, 1)
  if (!cartLine) {
    showCartRefusal('Falha ao adicionar produto no carrinho')
    return false
  }
  // the cart already contains as many units as allowed, so this one wasn't added
  if (cartLine.isLimited) {
    showCartLimitDialog()
    return false
  }
  return true
}
