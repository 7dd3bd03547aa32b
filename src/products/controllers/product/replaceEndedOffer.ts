import { wait } from '#/platform/wait'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { loadPrice } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

const [minPollInterval, maxPollInterval] = [2000, 60_000]

/**
 * By this phone's clock an exclusive price is over. The service may call it active for a while longer: the page asks
 * until it doesn't, and then shows the regular one.
 */
export async function replaceEndedOffer(page: ProductDetailController) {
  const { productId, pplCode, product } = page
  const offer = product?.ppl
  const isShown = () => !page.isDisposed && !!page.product?.ppl.active && page.product.ppl.validity === offer?.validity
  for (let pause = minPollInterval; isShown(); pause = Math.min(2 * pause, maxPollInterval)) {
    const { value: latest } = await fetchProductDetail(productId, { pplCode })
    const isChanged = !!latest && (!latest.ppl.active || latest.ppl.validity !== offer?.validity)
    if (isChanged) await loadPrice(page)
    if (isShown()) await wait(pause)
  }
  if (page.product?.ppl.active || !offer?.isOutlet) return
  page.outletExpired = true
  page.notifyListeners()
}
