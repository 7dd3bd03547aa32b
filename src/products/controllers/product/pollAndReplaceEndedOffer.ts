import { wait } from '#/platform/wait'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait between two requests, in milliseconds. It doubles each time, up to the maximum. */
const firstPollInterval = 2000
const maxPollInterval = 60_000

/**
 * Replaces an exclusive price that has ended with the current price. The service may still report the old price as active, so
 * this asks again and again.
 */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode } = page
  const endedOffer = page.product!.ppl
  /** Returns true if `offer` is still the ended one. An extended offer is a new one, because it has another `validity`. */
  const isOldOffer = (offer: ProductDetailModel['ppl']) => offer.active && offer.validity === endedOffer.validity
  const isOldOfferShown = () => !page.isDisposed && isOldOffer(page.product!.ppl)

  let pollInterval = firstPollInterval
  while (isOldOfferShown()) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    const hasOfferChanged = !!latest && !isOldOffer(latest.ppl)
    // if this succeeds, it replaces `page.product`, and the loop ends
    if (hasOfferChanged) await reloadProductOrGetError(page)
    if (isOldOfferShown()) await wait(pollInterval)
    pollInterval = Math.min(2 * pollInterval, maxPollInterval)
  }

  // the page now shows the regular price or the extended offer, unless the customer has closed it
  const isExtended = page.product!.ppl.active
  if (endedOffer.isOutlet && !isExtended) {
    page.outletExpired = true
    page.notifyListeners()
  }
}
