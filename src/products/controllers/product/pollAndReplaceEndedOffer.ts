import { wait } from '#/platform/wait'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { loadPriceOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait between two requests, in milliseconds. It doubles each time, up to the maximum. */
const firstPollInterval = 2000
const maxPollInterval = 60_000

/** Loads the current price when an exclusive price has ended. Asks until the service no longer reports the old one as active. */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode, product } = page
  const endedOffer = product?.ppl
  /** The service may still report the ended offer as active. If the offer was extended, its `validity` differs. */
  const isEndedOffer = (offer: ProductDetailModel['ppl']) => offer.active && offer.validity === endedOffer?.validity
  const isEndedOfferShown = () => !page.isDisposed && !!page.product && isEndedOffer(page.product.ppl)

  let pollInterval = firstPollInterval
  while (isEndedOfferShown()) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    const hasOfferChanged = !!latest && !isEndedOffer(latest.ppl)
    if (hasOfferChanged) await loadPriceOrGetError(page)
    if (isEndedOfferShown()) await wait(pollInterval)
    pollInterval = Math.min(2 * pollInterval, maxPollInterval)
  }

  const isExtended = page.product?.ppl.active
  const hasOutletEnded = !isExtended && endedOffer?.isOutlet
  if (hasOutletEnded) {
    page.outletExpired = true
    page.notifyListeners()
  }
}
