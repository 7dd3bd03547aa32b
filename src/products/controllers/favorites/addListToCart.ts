import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { showCartRefusal } from '../product/addUnitsToCart'

/** Puts products of a favourite list into the cart, as far as the shop has them, and says what came of it. */
export async function addListToCart(products: FavoriteProductModel[]) {
  const offered = products.filter(({ stock }) => stock >= 1)
  if (!offered.length) return OurSnackbar.snackBarOf(true, 'Não há produtos para adicionar no carrinho')
  if (await scope.checkoutController.addListProductsToCart(null, offered)) {
    OurSnackbar.snackBarOf(false, 'Lista adicionada', {
      action: { label: 'ir para o carrinho', run: () => push('CartPage') },
    })
  } else showCartRefusal('Falha ao adicionar os produtos no carrinho')
}
