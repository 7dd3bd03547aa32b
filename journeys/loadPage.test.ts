import { expect, test } from 'vitest'
import { openShop } from './shop'

const shop = openShop()

test('when the first script and the styles don’t arrive, the load page stands and offers another try', async () => {
  const page = await (await shop.visit()).context().newPage()
  let isCut = true
  await page.route('**/assets/start-*', route => (isCut ? undefined : route.continue()))
  await page.goto(`${shop.address}/produto/1001`, { waitUntil: 'commit' })
  const retry = page.getByRole('link', { name: 'Recarregar' })
  const paints = () => page.evaluate(() => performance.getEntriesByName('first-contentful-paint').length)
  await expect.poll(paints).toBe(1)
  expect(await retry.isVisible()).toBe(false)
  // as if its seconds had passed
  await page.evaluate(() => {
    for (const animation of document.getAnimations()) animation.finish()
  })
  isCut = false
  await retry.click()
  await page.locator('[data-page=ProductDetailPage] h1').first().waitFor()
})

test('only the app’s own scripts run, whatever gets into the page', async () => {
  const page = await shop.visit()
  await page.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = 'document.title = "run"'
    document.body.append(script)
    document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="document.title = `run`">')
    // what stands in the picture itself would have run first
    return new Promise(resolve => document.body.lastElementChild!.addEventListener('error', () => resolve(true)))
  })
  expect(await page.title()).not.toBe('run')
})

test('a web view that is too old for the shop, though the phone doesn’t know, leads to its update', async () => {
  const page = await (await shop.visit()).context().newPage()
  await page.addInitScript(() => Reflect.deleteProperty(URL, 'canParse'))
  await page.goto(shop.address)
  await page.getByRole('heading', { name: 'Não foi possível abrir a loja' }).waitFor()
})
