import { readFileSync } from 'node:fs'
import type { Browser, BrowserContext, Locator, Page } from 'playwright-core'
import { phone } from '../../journeys/shop'

declare global {
  interface Window {
    /** See inPage.js. */
    bench: {
      shifts: number[]
      frames: number[]
      times: Record<string, number>
      watch(selectors: string[]): Promise<void>
      painted(selector: string): Promise<number>
      paintedAfterTap(selector: string): Promise<number>
    }
  }
}

/**
 * Opens the shop in a tab of the phone. With landmarks it leaves the page alone until all are painted:
 * whoever asks a starting page anything slows it down. `getPaintTime` then tells when that was.
 */
export type OpenShop = (path?: string, ...landmarks: string[]) => Promise<Page>

/** One small function for a screen, listed in bench.ts. Figures are in milliseconds unless their names say otherwise. */
export type Measurement = (open: OpenShop) => Promise<Record<string, number>>

const inPage = readFileSync(new URL('inPage.js', import.meta.url), 'utf8')

/** Measures on a phone that has never seen the shop, with its CPU slowed so many times. */
export async function onFreshPhone<R>(
  browser: Browser,
  address: string,
  measure: (open: OpenShop, context: BrowserContext) => Promise<R>,
  slowdown = 4,
) {
  const context = await browser.newContext(phone)
  try {
    return await measure(async (path = '/', ...landmarks) => {
      const page = await context.newPage()
      const session = await context.newCDPSession(page)
      await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
      await page.addInitScript(`{${inPage}; window.bench.watch(${JSON.stringify(landmarks)})}`)
      const arePainted = page.waitForEvent('console', message => message.text() === 'landmarks painted')
      await page.goto(address + path, { waitUntil: 'commit' })
      await arePainted
      return page
    }, context)
  } finally {
    await context.close()
  }
}

/** From the start of the navigation until the landmark was painted and taps were heard. */
export const getPaintTime = (page: Page, landmark: string) => page.evaluate(selector => window.bench.times[selector]!, landmark)

/** From the tap until the element is painted. It must not be there before: begin with the new page, `[data-page=CartPage] …`. */
export async function measureTap(page: Page, button: Locator, selector: string) {
  await button.scrollIntoViewIfNeeded()
  const time = page.evaluate(selector => window.bench.paintedAfterTap(selector), selector)
  await button.tap()
  return time
}

/** The frames over 50 ms while the page on top is scrolled down by so many screens, and how far its content jumped. */
export async function measureScrolling(page: Page, screens = 5) {
  await page.evaluate(() => {
    window.bench.frames.length = 0
    window.bench.shifts.length = 0
  })
  for (let flick = 0; flick < screens * 4; flick++) {
    await page.mouse.wheel(0, phone.viewport.height / 4)
    await page.waitForTimeout(60)
  }
  await page.waitForTimeout(300)
  return page.evaluate(() => ({
    longFrames: window.bench.frames.length,
    longestFrame: Math.max(0, ...window.bench.frames),
    layoutShift: window.bench.shifts.reduce((sum, shift) => sum + shift, 0),
  }))
}

/** Kilobytes of scripts that came over the line before the landmark was painted. */
export const getScriptSize = (page: Page, landmark: string) =>
  page.evaluate(selector => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const scripts = files.filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd < window.bench.times[selector]!)
    return scripts.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1000
  }, landmark)

/** Megabytes of JS objects that are still in use. */
export async function getHeapSize(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 1_000_000
}
