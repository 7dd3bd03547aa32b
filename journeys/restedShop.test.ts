import type { Page, Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { openShop, signIn } from './shop'

const shop = openShop()
const codeFiles = /\/assets\/.*\.js$/

/** The pages that a customer is likely to open next. `tap` opens the page. `from` first opens the page where that is possible. */
const steps: { page: string; from?: (page: Page) => Promise<unknown>; tap: (page: Page) => Promise<unknown> }[] = [
  { page: 'CategoriesPage', tap: page => tapOn(page, 'Categorias') },
  { page: 'MySpacePage', tap: page => tapOn(page, 'Minha conta') },
  { page: 'FavoritesPage', tap: page => tapOn(page, 'Favoritos') },
  { page: 'ProductDetailPage', tap: page => top(page).locator('h3 button').first().tap(), from: page => tapOn(page, 'Início') },
  { page: 'CartPage', tap: buy },
  { page: 'LoginPage', tap: page => tapOn(page, 'Continuar a compra') },
  { page: 'OrderSelectDeliveryPage', tap: page => signIn(page, 'ana@torvale.sandbox') },
]

const top = (page: Page) => page.locator('[data-page]:not([inert])').last()
const tapOn = (page: Page, name: string) => top(page).getByRole('button', { name }).first().tap()

async function buy(page: Page) {
  await tapOn(page, 'Comprar')
  await page.getByRole('button', { name: 'Ir para o carrinho' }).tap()
}

test('after a few seconds without a tap, the likeliest next page opens without loading any code', async () => {
  const page = await shop.visit()
  const waitUntilCodeIsLoaded = watchCode(page)
  for (const { page: name, from, tap } of steps) {
    await from?.(page)
    await waitUntilCodeIsLoaded()
    // These requests stay open instead of failing, because the new page at once loads code for the pages after it.
    await page.route(codeFiles, () => {})
    await tap(page)
    await expect.poll(() => top(page).getAttribute('data-page')).toBe(name)
    await top(page).locator('main').waitFor()
    await page.unroute(codeFiles)
  }
})

/** Returns a function that waits until the page has requested no code for 3.5 s. */
function watchCode(page: Page) {
  let lastRequest = Date.now()
  page.on('request', (request: Request) => {
    if (codeFiles.test(request.url())) lastRequest = Date.now()
  })
  return async () => {
    lastRequest = Date.now()
    await expect.poll(() => Date.now() - lastRequest).toBeGreaterThan(3500)
  }
}
