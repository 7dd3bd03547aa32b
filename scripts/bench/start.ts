/*
 * Starts the shop twice on one phone and reports how soon the menu and the first product are
 * painted each time. The first tab also gives the script size, the memory and the layout shift,
 * and the second gives the longest frame while scrolling.
 */
import { getHeapSize, getPaintTime, getScriptSize, type Measurement, measureScrolling } from './tools'

const menuButton = '[data-page=HomePage] nav button'
const productCard = '[data-page=HomePage] main h3 button'

export const start: Measurement = async open => {
  const first = await open('/', menuButton, productCard)
  const size = await getScriptSize(first, menuButton)
  const timeToMenu = await getPaintTime(first, menuButton)
  const timeToProduct = await getPaintTime(first, productCard)
  await first.waitForTimeout(4000)
  const heap = await getHeapSize(first)
  const shift = await first.evaluate(() => window.bench.shifts.reduce((sum, value) => sum + value, 0))
  await first.close()

  // A new tab of the same phone keeps what the first start has stored, which makes this the second
  // start.
  const second = await open('/', menuButton, productCard)
  await second.waitForTimeout(2000)
  const scrolling = await measureScrolling(second, 8)
  return {
    'first start: to the menu': timeToMenu,
    'first start: to the first product': timeToProduct,
    'second start: to the menu': await getPaintTime(second, menuButton),
    'second start: to the first product': await getPaintTime(second, productCard),
    'longest frame while scrolling the home': scrolling.longestFrame,
    'scripts before the menu, kB compressed': size,
    'JavaScript memory after the start, MB': heap,
    'layout shift of the home': shift,
  }
}
