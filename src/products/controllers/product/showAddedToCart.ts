import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { ProductDetailController } from './ProductDetailController'

/** Confirms an add at once; what goes with the cart arrives in the open sheet. A customer who has left the page gets a short notice. */
export async function showAddedToCart(page: ProductDetailController, openPage: string | undefined, qtdProducts?: number) {
  const { product } = page
  if (!product || openPage !== stack.top?.id) return OurSnackbar.snackBarOf(false, 'Adicionado ao carrinho')
  const recommendations = fetchRecommendations()
  await page.runWithFlag('isCartSheetOpen', () => open('BottomAddedToCart', { product, qtdProducts, recommendations }))
}

async function fetchRecommendations() {
  const { checkoutId, cartProducts } = scope.checkoutController
  if (checkoutId === null) return []
  const codes = cartProducts.map(line => line.idProduct)
  return ProductRepository.getProductCartDetailChaord(checkoutId, codes, scope.userController.user?.idClient).catch(() => [])
}
