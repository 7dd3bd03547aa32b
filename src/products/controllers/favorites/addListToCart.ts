import { scope } from '#/appConfig/scope'
import { showError, showInfo } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { showCartRefusal } from '../product/addUnitsToCart'

/** Adds the products of a favourite list to the cart, except those that are sold out. Shows a notice about the result. */
export async function addListToCart(products: FavoriteProductModel[]) {
  const productsInStock = products.filter(({ stock }) => stock >= 1)
  if (!productsInStock.length) return showError('Não há produtos para adicionar no carrinho')
  // a favourite list isn't a kit
  const kitCode = null
  const isAdded = await scope.checkoutController.addListProductsToCart(kitCode, productsInStock)
  if (!isAdded) return showCartRefusal('Falha ao adicionar os produtos no carrinho')
  const action = { label: 'ir para o carrinho', run: () => push('CartPage') }
  showInfo('Lista adicionada', { action })
}
