/*
 * Checks what the shop does when its start goes wrong: files that don't arrive, scripts that don't
 * belong to it, and a web view without a needed function. Where the start itself must be
 * disturbed, the test opens an empty window, sets up the disturbance and only then goes to the
 * address, because `visit` would leave no time for that.
 */
import { expect, test } from 'vitest'
import { openShop } from './shop'

const shop = openShop()

test('if the first script and the styles don’t arrive, the load page stays and shows a retry button', async () => {
  const page = await shop.openWindow()
  let isBlocked = true
  // The flag is read at each request, so the same route first leaves the files pending and later
  // lets them through.
  await page.route('**/assets/start-*', route => (isBlocked ? undefined : route.continue()))
  // Waits only until the navigation is committed, since the load event can't come while these
  // files are pending.
  await page.goto(`${shop.address}/produto/1001`, { waitUntil: 'commit' })
  const retry = page.getByRole('link', { name: 'Recarregar' })
  const paints = () => page.evaluate(() => performance.getEntriesByName('first-contentful-paint').length)
  await expect.poll(paints).toBe(1)
  expect(await retry.isVisible()).toBe(false)
  // the button appears after some seconds: this skips them
  await page.evaluate(() => {
    // `finish` jumps to the end of an animation, including its delay.
    for (const animation of document.getAnimations()) animation.finish()
  })
  // Must change before the click, or the reload would get stuck on the same files.
  isBlocked = false
  await retry.click()
  await page.locator('[data-page=ProductDetailPage] h1').first().waitFor()
})

test('foreign scripts don’t run, even if they get into the page', async () => {
  const page = await shop.visit()
  await page.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = 'document.title = "run"'
    document.body.append(script)
    // The standard keeps script elements inserted as HTML from running, so this second attempt
    // uses an event handler attribute. The empty picture can't be decoded, which sets off its
    // `error` event.
    document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="document.title = `run`">')
    // if the picture's own `onerror` could run, it would run before this listener
    return new Promise(resolve => document.body.lastElementChild!.addEventListener('error', () => resolve(true)))
  })
  expect(await page.title()).not.toBe('run')
})

test('if the web view is too old for the app and the phone hasn’t noticed, the customer is asked to update it', async () => {
  const page = await shop.openWindow()
  // Runs in the window before the page's own scripts, so they already find the function missing.
  await page.addInitScript(() => Reflect.deleteProperty(URL, 'canParse'))
  await page.goto(shop.address)
  await page.getByRole('heading', { name: 'Não foi possível abrir a loja' }).waitFor()
})
