import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { receivedRecords } from '#sandbox/analytics/records'
import { sandbox } from '#sandbox/index'
import { openShop, signIn } from './shop'

const shop = openShop()

beforeEach(() => sandbox.answer('generic.sandbox/config', 200, { results: { utilizarVitrineChaordicHome: true } }))

/**
 * Matches the home even while another page covers it, so its blocks can be counted from a product
 * page. The matched element is itself the scroll container, which is why the tests scroll it and
 * not the window.
 */
const home = (page: Page) => page.locator('[data-page="HomePage"]')

/** Moves a finger down the page, which reloads the home. */
async function pullDown(page: Page, distance: number) {
  // Playwright's own touchscreen can only tap, so the drag is sent through the DevTools protocol,
  // which works only in Chromium.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove', y: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 200, y }] })
  await touch('touchStart', 200)
  // The finger moves in ten equal steps, because a single jump would give the page no course of
  // movement to follow. With a distance of 200, y goes 220, 240 and so on up to 400.
  for (let step = 1; step <= 10; step++) await touch('touchMove', 200 + (distance * step) / 10)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('the home keeps its scroll position while the customer looks at a product', async () => {
  // If this shelf came while the product is open, the app would correct the scroll position, but only by whole pixels.
  sandbox.answer('/acabouchegar', 404)
  const page = await shop.visit()
  await page.getByRole('heading', { name: 'Ofertas da Semana' }).waitFor()
  const lastShelf = page.getByRole('heading', { name: 'Festival de Frete Grátis' })
  // `isVisible` answers at once without waiting, so each round scrolls 600 pixels further until
  // the shelf has been drawn. If the shelf never comes, only the test's time limit ends this loop.
  while (!(await lastShelf.isVisible())) await home(page).evaluate(frame => frame.scrollBy(0, 600))

  const card = page.locator('h2:has-text("Festival de Frete Grátis") + ul > li').first()
  await card.scrollIntoViewIfNeeded()
  const position = await card.boundingBox()
  await card.getByRole('button').tap()
  await page.locator('[data-page="ProductDetailPage"]').waitFor()
  await page.goBack()
  // `inert` disappears when the home is the active page again. The box is then read only once and
  // must be exactly equal, so a shift of even a fraction of a pixel fails the test.
  await expect.poll(() => home(page).getAttribute('inert')).toBeNull()
  expect(await card.boundingBox()).toEqual(position)
})

test('after the first look at a product, the home gets a new shelf without moving what the customer sees', async () => {
  // Empties the shared array in place, because an imported binding can't be assigned a new one.
  receivedRecords.length = 0
  const page = await shop.visit()
  const openTab = (name: string) => page.getByRole('button', { name, exact: true }).tap()
  await openTab('Minha conta')
  await page.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(page, 'gil@torvale.sandbox')
  await page.getByText('Meus Dados').waitFor()
  await openTab('Início')

  const card = page.locator('h2:has-text("Mais vendidos da semana") + ul > li').first()
  while (!(await card.isVisible())) await home(page).evaluate(frame => frame.scrollBy(0, 600))
  await card.scrollIntoViewIfNeeded()
  const position = await card.boundingBox()
  const blocks = home(page).locator('main > *')
  const before = await blocks.count()
  // The hold starts just before the tap, so recommendations requested from then on can't arrive
  // while the home is still on top. They are released once the product page is active.
  const release = sandbox.hold('/recomendacoes')
  await card.getByRole('button').tap()
  await page.locator('[data-page="ProductDetailPage"]:not([inert])').waitFor()
  await release()
  // Waits for the shelf before going back. Without this, the position could be compared before
  // anything was added, and the test would prove nothing.
  await expect.poll(() => blocks.count()).toBe(before + 1)
  await page.goBack()
  await expect.poll(() => card.boundingBox()).toEqual(position)
})

test('until the recommendations arrive, the home shows the store’s own shelves, and then nothing visible moves', async () => {
  // Must come before the visit, or the first answer could arrive before the store's own shelves
  // are seen.
  const release = sandbox.hold('/recomendacoes')
  const page = await shop.visit()
  const offers = home(page).getByRole('heading', { name: 'Ofertas do Dia' })
  await offers.waitFor()
  // a shelf that arrives late above this heading would push it away
  const segments = home(page).getByRole('heading', { name: 'Compre por segmento' })
  await segments.scrollIntoViewIfNeeded()
  const position = await segments.boundingBox()
  const blocks = home(page).locator('main > *')
  const before = await blocks.count()
  await release()
  // More than one shelf may be added, so any growth counts. Only after it does the comparison of
  // the boxes say something about late shelves.
  await expect.poll(() => blocks.count()).toBeGreaterThan(before)
  expect(await segments.boundingBox()).toEqual(position)

  // The recommended shelf is looked for only after the return to the top, so that it can't disturb
  // the comparison above.
  await home(page).evaluate(frame => frame.scrollTo(0, 0))
  await home(page).getByRole('heading', { name: 'Ofertas da Semana' }).waitFor()
})

test('the home keeps a place for the recommended offers until the code of the shelves that would replace them has loaded', async () => {
  const page = await shop.visit()
  await page.getByRole('heading', { name: 'Ofertas da Semana' }).waitFor()
  const release = sandbox.hold('/recomendacoes')
  // A handler that neither continues nor aborts leaves the request open, so this code is still
  // loading until the test ends, rather than failed.
  await page.route('**/assets/LowerHome-*', () => {})
  // The waits are set up before the reload, because a response that came before its wait began
  // would be missed.
  const storeShelves = ['ofertasdodia', 'maisvendidos', 'acabouchegar'].map(name =>
    page.waitForResponse(response => response.url().includes(name)),
  )
  await page.reload()
  await Promise.all(storeShelves)
  await release()
  // Looks for a product's button inside the shelf, since a heading alone could also belong to an
  // empty place.
  await home(page).locator('h2:has-text("Ofertas da Semana") + ul h3 button').first().waitFor()
})

test('without a connection, the home has a retry button; later, pulling it down loads new offers', async () => {
  sandbox.drop('product.sandbox')
  const page = await shop.visit()
  const retry = page.getByRole('button', { name: 'RECARREGAR' })
  await retry.waitFor()
  sandbox.heal()
  await retry.tap()
  await page.getByRole('heading', { name: 'Ofertas da Semana' }).waitFor()

  // This product's name is the mark of the new answer: its button can only appear after the home
  // has asked again.
  const offer = { codProduto: 1001, nome: 'Trena de bolso' }
  const shelf = { feature: 'Push', title: 'Ofertas da Semana', displays: [{ recommendations: [offer] }] }
  sandbox.answer('/recomendacoes', 200, { results: { top: [shelf] } })
  // while the home still loads, pulling it down starts no new request
  const pull = async () => {
    await pullDown(page, 200)
    return page.getByRole('button', { name: offer.nome }).isVisible()
  }
  // One pull may come too early, so it is repeated every second for up to 20 seconds. The check
  // after a pull doesn't wait for the answer, so an offer may be noticed only in the next round.
  await expect.poll(pull, { timeout: 20_000, interval: 1000 }).toBe(true)
})
