import { scope } from '#/appConfig/scope'
import { showInfo } from '#/core/OurSnackbar'
import { getProductCartDetailChaord as fetchProductsForCart } from '#/products/repository/cartRecommendations'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { ProductDetailController } from './ProductDetailController'

/** Opens a sheet that says "added to the cart". If the customer has left the page since their tap, shows only a notice. */
export async function showAddedToCart(page: ProductDetailController, pageIdAtTap: string | undefined, qtdProducts?: number) {
  const { product } = page
  const hasLeftPage = pageIdAtTap !== stack.top?.id
  if (!product || hasLeftPage) return showInfo('Adicionado ao carrinho')
  // not awaited: the sheet opens at once, and shows the recommendations when they arrive
  const recommendations = fetchCartRecommendations()
  await page.runWithFlag('isCartSheetOpen', () => openDialog('BottomAddedToCart', { product, qtdProducts, recommendations }))
}

async function fetchCartRecommendations() {
  const { checkoutId, cartProducts } = scope.checkoutController
  if (checkoutId === null) return []
  const codes = cartProducts.map(line => line.idProduct)
  return fetchProductsForCart(checkoutId, codes, scope.userController.user?.idClient).catch(() => [])
}
