import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { addUnitsToCart, showCartLimit, showCartRefusal } from './addUnitsToCart'
import { toMixpanelRecommendation } from './productTracking'

/** One more unit of a recommended product. True when the cart has it. */
export async function addCartShowcase(product: ProductsCartAnimationModel) {
  const { id, name, category, price } = product
  MixpanelManager.track('add_to_cart_showcase', {
    ...toMixpanelRecommendation(product),
    'Categoria do produto': category || null,
    Quantidade: 1,
    Origem: 'Vitrine Aproveite e Leve também na detalhe de produto',
  })
  const held = await addUnitsToCart({ productId: id, title: name, categoryName: category, value: price }, 1)
  if (!held) showCartRefusal('Falha ao adicionar produto no carrinho')
  if (held?.isLimited) showCartLimit()
  return !!held && !held.isLimited
}
