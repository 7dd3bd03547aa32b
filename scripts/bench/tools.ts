import { readFileSync } from 'node:fs'
import type { Browser, BrowserContext, Locator, Page } from 'playwright-core'
import { phone } from '../../journeys/shop'

declare global {
  interface Window {
    /** `inPage.js` defines it in the measured page. */
    bench: {
      /** The layout shifts so far. */
      shifts: number[]
      /** The milliseconds of each frame that took longer than 50 ms. */
      frames: number[]
      /** When each landmark was painted, by its selector. */
      times: Record<string, number>
      watchLandmarks(selectors: string[]): Promise<void>
      waitForPaint(selector: string): Promise<number>
      measureNextTap(selector: string): Promise<number>
    }
  }
}

/**
 * Opens the shop in a new tab of the phone. If there are landmarks (selectors of elements), it returns only after all are
 * painted, because any question to the page would slow down its start. `getPaintTime` then returns their times.
 */
export type OpenShop = (path?: string, ...landmarks: string[]) => Promise<Page>

/** Measures one page, and returns the figures by their names. They are milliseconds unless the name says otherwise. */
export type Measurement = (open: OpenShop) => Promise<Record<string, number>>

const inPage = readFileSync(new URL('inPage.js', import.meta.url), 'utf8')

/** Runs a measurement on a phone that has never opened the shop. `slowdown` tells how many times slower its CPU is. */
export async function runOnFreshPhone<R>(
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
      await page.addInitScript(`{${inPage}; window.bench.watchLandmarks(${JSON.stringify(landmarks)})}`)
      const arePainted = page.waitForEvent('console', message => message.text() === 'landmarks painted')
      await page.goto(address + path, { waitUntil: 'commit' })
      await arePainted
      return page
    }, context)
  } finally {
    await context.close()
  }
}

/**
 * Waits until the page has loaded the code of the pages that the customer may open next. It does so while nothing else happens,
 * and real customers rarely tap before.
 */
export const waitForPreloading = (page: Page, milliseconds = 2000) => page.waitForTimeout(milliseconds)

/** Returns the milliseconds from the start of the navigation until the landmark was painted and could be tapped. */
export const getPaintTime = (page: Page, landmark: string) => page.evaluate(selector => window.bench.times[selector]!, landmark)

/**
 * Taps a button, and returns the milliseconds until an element is painted. The element must not exist before, so its
 * selector should begin with the new page: `[data-page=CartPage] …`.
 */
export async function measureTap(page: Page, button: Locator, selector: string) {
  await button.scrollIntoViewIfNeeded()
  const time = page.evaluate(selector => window.bench.measureNextTap(selector), selector)
  await button.tap()
  return time
}

/** Scrolls the page on top down by a number of screens. Returns its frames over 50 ms, and how much its content jumped. */
export async function measureScrolling(page: Page, screens = 5) {
  await page.evaluate(() => {
    window.bench.frames.length = 0
    window.bench.shifts.length = 0
  })
  for (let step = 0; step < screens * 4; step++) {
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

/** Returns how many kilobytes of compressed scripts were loaded before the landmark was painted. */
export const getScriptSize = (page: Page, landmark: string) =>
  page.evaluate(selector => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const scripts = files.filter(({ name, responseEnd }) => name.endsWith('.js') && responseEnd < window.bench.times[selector]!)
    return scripts.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1000
  }, landmark)

/** Returns the megabytes of JavaScript objects that are still in use. */
export async function getHeapSize(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 1_000_000
}
