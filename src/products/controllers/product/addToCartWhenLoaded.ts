import { showError } from '#/core/OurSnackbar'
import { verifyVolts as confirmVoltageAndAddToCart } from './addToCart'
import { fetchProduct } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** Adds the product to the cart. Until it is loaded, the customer sees only `cardPrice`, the price on the tapped card. */
export async function addToCartWhenLoaded(page: ProductDetailController, cardPrice?: number) {
  // once the product is loaded, the page shows the product's current price, so there is no other price to compare it with
  const seenPrice = page.product ? undefined : cardPrice
  const hasLoadFailed = !page.product && !page.isLoading
  if (hasLoadFailed) void fetchProduct(page) // sets `isLoading` at once, so that the next line waits
  await waitUntilLoaded(page)
  if (!page.product) return showError('Falha ao adicionar produto no carrinho')
  // if the product is sold out, the page itself says so
  if (page.isInStock) await confirmVoltageAndAddToCart(page, seenPrice)
}

function waitUntilLoaded(page: ProductDetailController) {
  if (!page.isLoading) return
  return new Promise<void>(resolve => {
    const stop = page.addListener(() => {
      if (page.isLoading) return
      stop()
      resolve()
    })
  })
}
