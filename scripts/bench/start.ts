import { getHeapSize, getPaintTime, getScriptSize, type Measurement, measureScrolling } from './tools'

const shell = '[data-page=HomePage] nav button'
const product = '[data-page=HomePage] main h3 button'

export const start: Measurement = async open => {
  const first = await open('/', shell, product)
  const size = await getScriptSize(first, shell)
  const usable = await getPaintTime(first, shell)
  const firstProduct = await getPaintTime(first, product)
  await first.waitForTimeout(4000)
  const heap = await getHeapSize(first)
  const shift = await first.evaluate(() => window.bench.shifts.reduce((sum, value) => sum + value, 0))
  await first.close()

  const second = await open('/', shell, product)
  await second.waitForTimeout(2000)
  const scrolling = await measureScrolling(second, 8)
  return {
    'home shell usable': usable,
    'first product card of the home': firstProduct,
    'home shell usable, second start': await getPaintTime(second, shell),
    'first product card of the home, second start': await getPaintTime(second, product),
    'longest frame while scrolling the home': scrolling.longestFrame,
    'first JS, kB gzip': size,
    'JS heap after the start, MB': heap,
    'layout shift of the home': shift,
  }
}
