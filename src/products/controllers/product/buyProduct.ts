import { OurSnackbar } from '#/core/OurSnackbar'
import { verifyVolts } from './addToCart'
import { fetchProduct } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** What "Comprar" does, also for a customer who is quicker than the network, and has only seen the card's price: the tap waits for the product. */
export async function buyProduct(page: ProductDetailController, cardPrice?: number) {
  const seenPrice = page.product ? undefined : cardPrice
  if (!page.product && !page.isLoading) void fetchProduct(page)
  await waitUntilLoaded(page)
  if (page.isInStock) return verifyVolts(page, seenPrice)
  if (!page.product) OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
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
