import { showError } from '#/core/OurSnackbar'
import { stack } from '#/routes/stack'
import { verifyVolts as confirmVoltageAndAddToCart } from './addToCart'
import { fetchProduct } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/**
 * Adds the product to the cart as soon as it is loaded. `cardPrice` is the price on the tapped card. If the cart has a higher
 * price than the customer has seen, they are told.
 */
export async function addToCartWhenLoaded(page: ProductDetailController, cardPrice?: number) {
  const pageIdAtTap = stack.top?.id
  // If the product isn't loaded yet, the customer has only seen the price on the card, and expects this price in the cart.
  const seenPrice = page.product ? undefined : cardPrice
  const hasLoadFailed = !page.product && !page.isLoading
  if (hasLoadFailed) void fetchProduct(page) // sets `isLoading` at once, so that the next line waits
  await waitUntilLoadedOrClosed(page, pageIdAtTap)
  const isClosed = page.isLoading // a closed page ignores its answer, so the customer must learn that nothing was added
  if (isClosed || !page.product) return showError('Falha ao adicionar produto no carrinho')
  // if the product is sold out, do nothing, because the page already says so
  if (page.isInStock) await confirmVoltageAndAddToCart(page, seenPrice, pageIdAtTap)
}

function waitUntilLoadedOrClosed(page: ProductDetailController, pageId: string | undefined) {
  if (!page.isLoading) return
  return new Promise<void>(resolve => {
    const stops = [page, stack].map(notifier => notifier.addListener(resolveIfDone))
    function resolveIfDone() {
      const isOpen = stack.entries.some(({ id }) => id === pageId)
      if (page.isLoading && isOpen) return
      for (const stop of stops) stop()
      resolve()
    }
  })
}
