import { wait } from '#/platform/wait'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait between two requests, in milliseconds. It doubles each time, up to the maximum. */
const firstPollInterval = 2000
const maxPollInterval = 60_000

/** Replaces an exclusive price that has ended. Asks again and again, because the service may report the old one as active. */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode } = page
  const endedOffer = page.product!.ppl
  /** An offer that the store has extended isn't the old one: its `validity` differs. */
  const isOldOffer = (offer: ProductDetailModel['ppl']) => offer.active && offer.validity === endedOffer.validity
  const isOldOfferShown = () => !page.isDisposed && isOldOffer(page.product!.ppl)

  let pollInterval = firstPollInterval
  while (isOldOfferShown()) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    const hasOfferChanged = !!latest && !isOldOffer(latest.ppl)
    // this replaces `page.product`, which ends the loop
    if (hasOfferChanged) await reloadProductOrGetError(page)
    if (isOldOfferShown()) await wait(pollInterval)
    pollInterval = Math.min(2 * pollInterval, maxPollInterval)
  }

  const isExtended = page.product!.ppl.active
  if (endedOffer.isOutlet && !isExtended) {
    page.outletExpired = true
    page.notifyListeners()
  }
}
