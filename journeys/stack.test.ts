/*
 * Drives the built shop in Chromium to check how its stack of pages follows the browser's history,
 * and what customers see while the code of a page is loading or can't be loaded. Each test calls
 * `shop.visit` first, so it starts on a new phone with no history but the blank page. Script
 * requests are then held or refused with `page.route`, mostly followed by a reload so that the app
 * asks for its code again. The page on top is recognised by its `data-page` attribute.
 */
import { expect, test } from 'vitest'
import { openShop, signIn } from './shop'

/**
 * Must run at the top level, because it registers hooks. The fields of `shop` are filled in
 * `beforeAll`, so only tests can use them.
 */
const shop = openShop()
/**
 * Covered pages are inert. Playwright throws if this matches two elements when an attribute is
 * read, so reading it also proves that just one page is on top.
 */
const onTop = '[data-page]:not([inert])'

test('back, forward and reload never show a page that was closed', async () => {
  const page = await shop.visit()
  // A function rather than a value, because `expect.poll` must read the attribute again on each
  // attempt.
  const top = () => page.locator(onTop).getAttribute('data-page')
  await page.getByRole('button', { name: 'Buscar...' }).click()
  await expect.poll(top).toBe('SearchPage')
  expect(new URL(page.url()).pathname).toBe('/busca')

  // The reload clears the app's memory, so the search page must be restored from what outlives it.
  await page.reload()
  await expect.poll(top).toBe('SearchPage')
  await page.goBack()
  await expect.poll(top).toBe('HomePage')
  expect(new URL(page.url()).pathname).toBe('/')

  // a closed page stays closed: the browser goes forward, and the app goes back again at once
  await page.evaluate(() => {
    // The home is already on top before the browser goes forward, so checking at once would prove
    // nothing. The first `popstate` is the move forward, the second is the app's own move back:
    // `data-moves` becomes 1, then 2.
    let moves = 0
    addEventListener('popstate', () => document.body.setAttribute('data-moves', String(++moves)))
  })
  await page.goForward()
  await page.locator('[data-moves="2"]').waitFor()
  expect(await top()).toBe('HomePage')
  expect(new URL(page.url()).pathname).toBe('/')

  await page.getByRole('button', { name: 'Carrinho' }).click()
  await expect.poll(top).toBe('CartPage')
  // Here the app's own button closes the page, not the browser. The address must return to `/` as
  // well, and it is polled because history moves are asynchronous.
  await page.getByRole('button', { name: 'Voltar' }).click()
  await expect.poll(top).toBe('HomePage')
  await expect.poll(() => new URL(page.url()).pathname).toBe('/')
})

test('opening a tab closes all pages, so that the back button leaves the shop', async () => {
  const page = await shop.visit()
  await page.getByRole('button', { name: 'Buscar...' }).click()
  await page.getByRole('button', { name: 'Voltar' }).click()
  await page.getByRole('button', { name: 'Categorias' }).click()
  await expect.poll(() => new URL(page.url()).pathname).toBe('/categorias')
  // Unlike `onTop`, this also counts covered pages, so 1 means that nothing is left underneath.
  expect(await page.locator('section').count()).toBe(1)
  await page.reload()
  await expect.poll(() => page.locator(onTop).getAttribute('data-page')).toBe('CategoriesPage')
  await page.goBack()
  // The window started with this blank entry. Reaching it with a single step back shows that the
  // tab has left no entry for the home in between.
  await expect.poll(() => page.url()).toBe('about:blank')
})

test('while the code of a page is loading, the menu stays and can open other tabs', async () => {
  const page = await shop.visit()
  // The promise runs its callback at once, so `release` is already the real function when the
  // route is set.
  let release = () => {}
  const isReleased = new Promise<void>(resolve => {
    release = resolve
  })
  // Holds all scripts in `assets` except those whose names begin with `start-`:
  // `assets/CartPage-x.js` waits, `assets/start-x.js` passes. They share one promise, so a single
  // call of `release` lets them all through.
  await page.route(/assets\/(?!start-).*\.js/, route => isReleased.then(() => route.continue()))
  await page.reload()
  const menu = page.getByRole('navigation', { name: 'Menu' })
  const tabs = { Categorias: '/categorias', Favoritos: '/favoritos', 'Minha conta': '/minha-conta', Carrinho: '/carrinho' }
  // Each tap comes while the code of the earlier tabs is still held. The cart is last, so it must
  // be on top after the release, in whatever order the scripts arrive.
  for (const [name, address] of Object.entries(tabs)) {
    await menu.getByRole('button', { name }).tap()
    await expect.poll(() => new URL(page.url()).pathname).toBe(address)
    await page.getByRole('status', { name: 'Carregando' }).waitFor()
    expect(await menu.isVisible()).toBe(true)
  }
  release()
  await expect.poll(() => page.locator(onTop).getAttribute('data-page')).toBe('CartPage')
})

test('while the code of a page is loading, the row that opens it stays readable', async () => {
  const page = await shop.visit('/atendimento')
  // The handler neither continues nor aborts, so the request stays open and the page keeps loading
  // until the test ends.
  await page.route(/StoresPage-.*\.js/, () => undefined)
  const title = page.getByText('Nossas lojas')
  await title.tap()
  await page.getByRole('status', { name: 'Carregando' }).waitFor()
  // Playwright's own visibility check accepts an opacity of 0. This one also fails if the row or
  // an element around it is fully transparent.
  expect(await title.evaluate(element => element.checkVisibility({ opacityProperty: true }))).toBe(true)
})

test('if the code of a page can’t be loaded, the page has a retry button', async () => {
  const page = await shop.visit()
  await page.route(/SearchPage-.*\.js/, route => route.abort())
  await page.reload()
  await page.getByRole('button', { name: 'Buscar...' }).click()
  const retry = page.getByRole('button', { name: 'RECARREGAR' })
  await retry.waitFor()
  // The route must go before the click, or the retry would be refused again.
  await page.unroute(/SearchPage-.*\.js/)
  await retry.click()
  await retry.waitFor({ state: 'detached' })
  expect(await page.locator(onTop).getAttribute('data-page')).toBe('SearchPage')
})

test('if the server has a new version without the old files, the retry button reloads the app', async () => {
  const page = await shop.visit()
  let isOld = true
  // The flag is read at each request, so changing it later changes the answer without a new route.
  await page.route(/SearchPage-.*\.js/, route => (isOld ? route.fulfill({ status: 404 }) : route.continue()))
  await page.reload()
  await page.getByRole('button', { name: 'Buscar...' }).tap()
  const retry = page.getByRole('button', { name: 'RECARREGAR' })
  await retry.waitFor()

  // without a connection, the app must first test whether it can be reloaded: otherwise the browser would show its error page
  const isApp = ({ pathname }: URL) => ['/', '/busca'].includes(pathname)
  await page.route(isApp, route => route.abort())
  // Starts listening before the tap, because the request could otherwise fail before anyone waits
  // for it.
  const connectionTest = page.waitForEvent('requestfailed', request => isApp(new URL(request.url())))
  await retry.tap()
  await connectionTest
  await page.unroute(isApp)

  // Only loading a document brings in the new version. If the button merely asked for the script
  // again, it would still get 404 and the search box would never appear.
  page.on('request', request => {
    if (request.isNavigationRequest()) isOld = false
  })
  await retry.tap()
  await page.getByRole('searchbox').waitFor()
})

test('a notice is part of the open dialog, so that screen readers read it and its button can be tapped', async () => {
  const page = await shop.visit('/cartoes')
  await page.getByRole('button', { name: 'Entrar' }).tap()
  await signIn(page, 'ana@torvale.sandbox')
  const cards = page.getByRole('button', { name: /^Remover o cartão/ })
  await cards.nth(1).tap()
  // Without `exact`, the name would also match the buttons that begin with “Remover o cartão”.
  await page.getByRole('button', { name: 'Remover', exact: true }).tap()
  await page.getByText('Cartão removido com sucesso').waitFor()

  await cards.first().tap()
  // its name must say which card, because a screen reader reads out only the name
  const question = page.getByRole('dialog', { name: /remover o cartão\? \*{4} \d{4}$/ })
  // Looking for the notice inside the dialog is the actual check: if it were elsewhere in the
  // page, this tap would time out.
  await question.getByRole('status').getByRole('button', { name: 'Desfazer' }).tap()
  await question.getByRole('button', { name: 'Cancelar' }).tap()
  // Undoing brings back the second card and cancelling keeps the first, which makes 2.
  await expect.poll(() => cards.count()).toBe(2)
})
