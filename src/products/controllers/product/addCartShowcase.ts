import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { factsOfRecommended } from './productReports'
import { putIntoCart, tellLimit, tellRefusal } from './putIntoCart'

/** One more unit of a recommended product. True when the cart has it. */
export async function addCartShowcase(product: ProductsCartAnimationModel) {
  const { id, name, category, price } = product
  MixpanelManager.track('add_to_cart_showcase', {
    ...factsOfRecommended(product),
    'Categoria do produto': category || null,
    Quantidade: 1,
    Origem: 'Vitrine Aproveite e Leve também na detalhe de produto',
  })
  const held = await putIntoCart({ productId: id, title: name, categoryName: category, value: price }, 1)
  if (!held) tellRefusal('Falha ao adicionar produto no carrinho')
  if (held?.isLimited) tellLimit()
  return !!held && !held.isLimited
}
