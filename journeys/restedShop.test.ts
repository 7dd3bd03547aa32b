import type { Page, Request } from 'playwright-core'
import { expect, test } from 'vitest'
import { openShop, signIn } from './shop'

const shop = openShop()
const code = /\/assets\/.*\.js$/

/** What opens on the page that has rested: `from` leads there, `tap` to the page after it. */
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

test('what a customer most likely does next needs no file any more once the shop has rested', async () => {
  const page = await shop.visit()
  const rest = whenRested(page)
  for (const { page: name, from, tap } of steps) {
    await from?.(page)
    await rest()
    // held, not refused: the new page begins at once to fetch what may come after it
    await page.route(code, () => {})
    await tap(page)
    await expect.poll(() => top(page).getAttribute('data-page')).toBe(name)
    await top(page).locator('main').waitFor()
    await page.unroute(code)
  }
})

/** Until no file with code has been asked for in a while. */
function whenRested(page: Page) {
  let latest = Date.now()
  page.on('request', (request: Request) => {
    if (code.test(request.url())) latest = Date.now()
  })
  return async () => {
    latest = Date.now()
    await expect.poll(() => Date.now() - latest).toBeGreaterThan(3500)
  }
}
