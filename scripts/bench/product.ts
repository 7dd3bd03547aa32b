/*
 * Measures two moments after a single tap on a search result, the first useful content and the
 * whole page, and then how much the layout moved.
 */
import { type Measurement, measureTap, waitForPreloading } from './tools'

const page = '[data-page=ProductDetailPage]'
const title = `${page}:has(h2)`
const buyButton = 'button[aria-busy]'

export const product: Measurement = async open => {
  const search = await open('/busca?q=furadeira')
  const card = search.locator('article h3 button').first()
  await card.waitFor()
  await waitForPreloading(search)
  // Not awaited yet: it listens for the tap that `measureTap` makes below, so awaiting it here
  // would never end.
  const timeToWholeProduct = search.evaluate(selector => window.bench.measureNextTap(selector), `${page} main ${buyButton}`)
  const figures = {
    'from a tap on a product to its title, price and "Comprar"': await measureTap(search, card, `${title} > div ${buyButton}`),
    'from a tap on a product to the whole page': await timeToWholeProduct,
  }
  // Leaves time for late content, which can still move the layout.
  await search.waitForTimeout(3000)
  const shift = await search.evaluate(() => window.bench.shifts.reduce((sum, value) => sum + value, 0))
  return { ...figures, 'layout shift of the product': shift }
}
