import { wait } from '#/platform/wait'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The wait before the price is requested again, in milliseconds. It doubles each time, up to the maximum. */
const firstPollInterval = 2000
const maxPollInterval = 60_000

/**
 * Loads the current price after an exclusive price has ended. Repeats the request until the service has answered, and no longer
 * reports the ended price as active.
 */
export async function pollAndReplaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode } = page
  const endedOffer = page.product!.ppl
  /** True if the product still has the offer that has ended. An extended offer has another `validity`. */
  const hasEndedOffer = ({ ppl }: ProductDetailModel) => ppl.active && ppl.validity === endedOffer.validity

  let pollInterval = firstPollInterval
  while (hasEndedOffer(page.product!) && !page.isDisposed) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    // after a successful reload, `page.product` has the current price, so the `while` loop ends
    if (latest && !hasEndedOffer(latest)) await reloadProductOrGetError(page)
    if (hasEndedOffer(page.product!)) await wait(pollInterval)
    pollInterval = Math.min(2 * pollInterval, maxPollInterval)
  }

  // unless the customer has closed the page, it now has the current price: the regular one or that of the extended offer
  const isExtended = page.product!.ppl.active
  if (endedOffer.isOutlet && !isExtended) {
    page.outletExpired = true
    page.notifyListeners()
  }
}
