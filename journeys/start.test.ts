/*
 * Checks that the shop starts under unusual conditions, such as missing services, blocked storage,
 * a second window or plain http. Conditions of the services are set on `sandbox` before the app
 * opens, and the hook in `openShop` heals them after each test. Where something must be in place
 * before the first request or script, the test takes an empty window from `openWindow` and goes to
 * the address itself.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { openShop } from './shop'

const shop = openShop()
const onTop = '[data-page]:not([inert])'

test('the shop opens without any service, and works as soon as they answer again', async () => {
  sandbox.drop('')
  const page = await shop.visit()
  await page.getByRole('button', { name: 'Minha conta' }).waitFor()
  // Healed in the middle of the test, without a reload: the page that opened without services must
  // recover by itself.
  sandbox.heal()
  await page.getByRole('button', { name: 'Categorias' }).click()
  await expect.poll(() => page.locator(onTop).getAttribute('data-page')).toBe('CategoriesPage')
})

test('the first start sends no request that fails', async () => {
  // `visit` returns only after the page has loaded, which is too late to hear the first responses.
  const page = await shop.openWindow()
  const failed: string[] = []
  // The right side runs only for a status of 400 or more: 200 and 304 are skipped, 404 is noted
  // with its address.
  page.on('response', response => response.status() < 400 || failed.push(`${response.status()} ${response.url()}`))
  await page.goto(shop.address)
  await page.getByText('Ofertas da Semana').waitFor()
  // Waits until the network has been quiet for half a second, so that late requests are counted
  // too.
  await page.waitForLoadState('networkidle')
  expect(failed).toEqual([])
})

test('a link opens its product, and going back opens the home', async () => {
  const page = await shop.visit('/produto/1001/1/8/furadeira?utm_source=ANA7')
  await expect.poll(() => page.locator(onTop).getAttribute('data-page')).toBe('ProductDetailPage')
  // The window had only a blank entry before the link, so the app itself must have put the home
  // beneath the product.
  await page.goBack()
  await page.getByRole('button', { name: 'Buscar...' }).waitFor()
})

test('the shop runs in the newest window; an older one shows the load page until its user returns', async () => {
  const first = await shop.visit('/categorias')
  const categories = first.locator('[data-page=CategoriesPage]')
  // The same context means the same phone: both windows share storage and locks.
  const second = await first.context().newPage()
  const home = second.locator('[data-page=HomePage]')
  const load = (page: Page) => page.getByRole('status', { name: 'Abrindo a loja' })
  // The first window must have finished opening before the second starts, so that it is clear
  // which one is newer.
  await categories.waitFor()
  await second.goto(shop.address)
  await home.waitFor()
  await load(first).waitFor()
  // the user hasn't returned if the old window only reloads
  await first.reload()
  // Still works after the first window's reload, so that window hasn't taken the shop back.
  await second.getByRole('button', { name: 'Categorias' }).click()
  await second.locator('[data-page=CategoriesPage]').waitFor()

  await load(first).click()
  await categories.waitFor()
  // The roles are now swapped. This also waits for the second window's reload before the hook
  // closes the phone.
  await load(second).waitFor()
})

test('the shop also opens if the browser blocks all storage', async () => {
  const page = await shop.openWindow()
  // Runs before the page's own scripts. Merely reading `localStorage` throws, while a lock request
  // returns a rejected promise because its replacement is `async`.
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied', 'SecurityError')
    }
    for (const storage of ['localStorage', 'sessionStorage']) Object.defineProperty(window, storage, { get: refuse })
    navigator.locks.request = async () => refuse()
  })
  await page.goto(shop.address)
  await page.getByText('Ofertas da Semana').waitFor()
})

test('a version that is too old opens the app store', async () => {
  sandbox.answer('/appconfig/v2', 200, [{ versionMinAppAndroid: '99', versionMinAppIOS: '99' }])
  const page = await shop.visit('/carrinho')
  // Set on the context because the store opens in a new window, which a route on `page` wouldn't
  // cover.
  await page.context().route('https://apps.sandbox/**', route => route.fulfill({ body: 'App store' }))
  const appStore = page.context().waitForEvent('page')
  await page.getByRole('button', { name: 'Atualizar' }).click()
  // A new window can start at a blank address, so its address is polled.
  await expect.poll(async () => (await appStore).url()).toBe('https://apps.sandbox/torvale')
})

test('customers can fill a cart over http from another machine, though browsers block some features there', async () => {
  const page = await shop.visit()
  // Browsers treat the local machine as secure even over http, so the test needs another host
  // name.
  const httpAddress = 'http://torvale.home'
  await page.route(`${httpAddress}/**`, async route => {
    const url = route.request().url().replace(httpAddress, shop.address)
    await route.fulfill({ response: await route.fetch({ url }) })
  })
  await page.goto(`${httpAddress}/produto/1009`)
  // Makes sure that the browser really restricts the page, as the rest would otherwise prove
  // nothing.
  expect(await page.evaluate(() => isSecureContext)).toBe(false)
  await page.getByRole('button', { name: 'Comprar' }).first().click()
  await page.getByRole('button', { name: 'Ir para o carrinho' }).click()
  await page.locator('[data-page=CartPage]').getByText('Continuar a compra').waitFor()
  // some pictures may still be loading
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})
