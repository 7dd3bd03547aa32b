import { scope } from '#/appConfig/scope'
import type { ListEntry } from '#/core/models/CartProductModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { showCartRefusal } from '../product/addUnitsToCart'

/** Adds the products of a favourite list to the cart, except those that are sold out. Shows a notice about the result. */
export async function addListToCart(products: FavoriteProductModel[]) {
  const productsInStock = products.filter(({ stock }) => stock >= 1)
  // a favourite list isn't a kit
  const kitCode = null
  await addEntriesToCart(kitCode, productsInStock)
}

/** Adds entries of a kit or a favourite list to the cart. Shows a notice about the result. */
export async function addEntriesToCart(kitCode: number | null, entries: ListEntry[]) {
  if (!entries.length) return showError('Não há produtos para adicionar no carrinho')
  const isAdded = await scope.checkoutController.addListProductsToCart(kitCode, entries)
  if (!isAdded) return showCartRefusal('Falha ao adicionar os produtos no carrinho')
  const action = { label: 'ir para o carrinho', run: () => push('CartPage') }
  showInfo('Lista adicionada', { action })
}
