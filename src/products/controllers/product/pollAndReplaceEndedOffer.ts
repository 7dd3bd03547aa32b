import { wait } from '#/platform/wait'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { loadPriceOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait between two requests is short at first, and then gets longer. In milliseconds. */
const [minPollInterval, maxPollInterval] = [2000, 60_000]

/**
 * Replaces an exclusive price that has ended by the phone's clock. The service may still call it active for a while, so this asks
 * until the service has ended or extended the offer, and then loads the new price.
 */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode, product } = page
  const endedOffer = product?.ppl
  const isStillShown = () => !page.isDisposed && !!page.product?.ppl.active && page.product.ppl.validity === endedOffer?.validity

  for (let pollInterval = minPollInterval; isStillShown(); pollInterval = Math.min(2 * pollInterval, maxPollInterval)) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    const hasOfferChanged = !!latest && (!latest.ppl.active || latest.ppl.validity !== endedOffer?.validity)
    if (hasOfferChanged) await loadPriceOrGetError(page)
    if (isStillShown()) await wait(pollInterval)
  }

  const hasValidOffer = page.product?.ppl.active
  if (hasValidOffer || !endedOffer?.isOutlet) return
  page.outletExpired = true
  page.notifyListeners()
}
