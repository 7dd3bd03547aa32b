import { type Measurement, measureTap } from './tools'

const page = '[data-page=ProductDetailPage]'
const title = `${page}:has(h2)`
const buyButton = 'button[aria-busy]'

export const product: Measurement = async open => {
  const found = await open('/busca?q=furadeira')
  const card = found.locator('article h3 button').first()
  await card.waitFor()
  // the page's code comes while nothing else is to be done
  await found.waitForTimeout(2000)
  const whole = found.evaluate(selector => window.bench.paintedAfterTap(selector), `${page} main ${buyButton}`)
  const figures = {
    'tap on a card to title, price and "Comprar"': await measureTap(found, card, `${title} > div ${buyButton}`),
    'tap on a card to the whole product': await whole,
  }
  await found.waitForTimeout(3000)
  const shift = await found.evaluate(() => window.bench.shifts.reduce((sum, value) => sum + value, 0))
  return { ...figures, 'layout shift of the product': shift }
}
