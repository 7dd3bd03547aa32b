import { heapSize, type Measurement, scriptSize, untilPainted } from './tools'

const shell = '[data-page=HomePage] nav button'

export const start: Measurement = async open => {
  const first = await open()
  const usable = await untilPainted(first, shell)
  const size = await scriptSize(first)
  const content = await untilPainted(first, '[data-page=HomePage] main img')
  await first.waitForTimeout(3000)
  const heap = await heapSize(first)
  const shift = await first.evaluate(() => window.bench.shifts.reduce((sum, value) => sum + value, 0))
  await first.close()

  const second = await open()
  return {
    'home shell usable': usable,
    'home shell usable, second start': await untilPainted(second, shell),
    'first picture on the home': content,
    'first JS, kB gzip': size,
    'JS heap after the start, MB': heap,
    'layout shift of the home': shift,
  }
}
