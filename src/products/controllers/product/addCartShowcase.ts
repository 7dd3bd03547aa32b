import { OurSnackbar } from '#/core/OurSnackbar'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { putIntoCart, quantityInCart } from './putIntoCart'

/** One more unit of a recommended product. True when the cart has it. */
export async function addCartShowcase({ id, name, category, ...product }: ProductsCartAnimationModel) {
  MixpanelManager.track('add_to_cart_showcase', {
    'Categoria do produto': category || null,
    'Marca do produto': product.brand,
    'Nome do produto': name,
    'Preço a prazo': product.sellingPrice,
    'Preço a vista': product.price,
    Quantidade: 1,
    'SKU do Produto': null,
    Seller: null,
    'Sub-categoria do produto': product.subCategory,
    'Codigo do produto': String(id),
    Origem: 'Vitrine Aproveite e Leve também na detalhe de produto',
    'Setor do produto': null,
  })
  const isAdded = await putIntoCart({ productId: id, title: name, categoryName: category }, quantityInCart(id) + 1)
  if (!isAdded) OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
  return isAdded
}
