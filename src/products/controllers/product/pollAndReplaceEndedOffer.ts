import { wait } from '#/platform/wait'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait between two requests, in milliseconds. It doubles each time, up to the maximum. */
const firstPollInterval = 2000
const maxPollInterval = 60_000

/**
 * Loads the current price once an exclusive price has ended. The service may still report the exclusive price as active, so this
 * asks again and again.
 */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode } = page
  const endedOffer = page.product!.ppl
  /** If the store extends an offer, its `validity` changes. */
  const hasEndedOffer = ({ ppl }: ProductDetailModel) => ppl.active && ppl.validity === endedOffer.validity

  let pollInterval = firstPollInterval
  while (hasEndedOffer(page.product!) && !page.isDisposed) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    // if this succeeds, `page.product` has the current offer, so the `while` loop ends
    if (latest && !hasEndedOffer(latest)) await reloadProductOrGetError(page)
    if (hasEndedOffer(page.product!)) await wait(pollInterval)
    pollInterval = Math.min(2 * pollInterval, maxPollInterval)
  }

  // the page now shows the regular price or the extended offer; if the customer has closed it, the lines below have no effect
  const isExtended = page.product!.ppl.active
  if (endedOffer.isOutlet && !isExtended) {
    page.outletExpired = true
    page.notifyListeners()
  }
}
