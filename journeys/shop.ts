import { execSync } from 'node:child_process'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll } from 'vitest'
import { sandbox } from '#sandbox/index'
import { serveShop } from '../scripts/server'

export const executablePath = process.env.CHROMIUM || execSync('command -v chromium', { encoding: 'utf8' }).trim()
export const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'pt-BR' }

/** Signs in. The first step of the sign-in must be open. */
export async function signIn(page: Page, login: string) {
  await page.getByLabel('E-mail, CPF ou CNPJ').fill(login)
  await page.keyboard.press('Enter')
  await page.getByLabel('Senha', { exact: true }).fill('Oficina#2026')
  await page.keyboard.press('Enter')
}

/**
 * Enlarges all text to 200 %, as Android's web view does if the customer has set that on their phone. Only the text grows: lengths
 * in `px` and `em` stay, those in `ch` and `lh` grow too.
 */
export const enlargeText = (page: Page) =>
  page.evaluate(() => document.body.style.setProperty('-webkit-text-size-adjust', '200%'))

/**
 * Serves the built app and its own stand-in services for all tests of a file. `visit` opens the app on a new phone, and its test
 * fails if the page has an uncaught error. `openWindow` only opens an empty window on a new phone.
 *
 * If a test opens a second window on the same phone, the first one reloads. The test must wait until that has happened, because
 * Chromium sometimes hangs if it closes a window during a reload.
 */
export function openShop() {
  const shop = {} as {
    address: string
    browser: Browser
    openWindow: () => Promise<Page>
    visit: (path?: string) => Promise<Page>
  }
  const openPhones: BrowserContext[] = []
  const errors: Error[] = []

  beforeAll(async () => {
    const browser = await chromium.launch({ executablePath })
    const server = await serveShop()
    shop.address = server.address
    shop.browser = browser
    shop.openWindow = async () => {
      const context = await browser.newContext(phone)
      openPhones.push(context)
      return context.newPage()
    }
    shop.visit = async (path = '/') => {
      const page = await shop.openWindow()
      page.on('pageerror', error => errors.push(error))
      await page.goto(server.address + path)
      return page
    }
    return async () => {
      await browser.close()
      server.close()
    }
  })

  afterEach(async () => {
    sandbox.heal()
    for (const context of openPhones.splice(0)) await context.close()
    const [error] = errors.splice(0)
    if (error) throw error
  })

  afterAll(() => sandbox.heal())
  return shop
}
