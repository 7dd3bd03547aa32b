/*
 * Checks the layout and the mouse in a window of 1280 by 800 pixels, without the phone settings.
 * One test drags a row of cards, opens a product from it, and then measures a product page and its
 * sheet.
 */
import { expect, test } from 'vitest'
import { openShop } from './shop'

const shop = openShop()

test('on a computer, the home is as wide as the screen, other pages and sheets are in its middle, and a mouse drags rows of cards', async () => {
  const page = await shop.browser.newPage({ viewport: { width: 1280, height: 800 } })
  await page.goto(shop.address)
  const card = page.locator('h2:has-text("Ofertas da Semana") + ul > li').nth(1)
  const { x, y, width } = (await card.boundingBox())!
  expect(await page.locator('main').boundingBox()).toMatchObject({ x: 0, width: 1280 })
  // Drags 100 pixels to the left in five small moves and returns where the card is now. Repeated
  // calls start from the same point on the screen.
  const dragAndMeasure = async () => {
    await page.mouse.move(x + 100, y + 100)
    await page.mouse.down()
    await page.mouse.move(x, y + 100, { steps: 5 })
    await page.mouse.up()
    return (await card.boundingBox())!.x
  }
  // the first try does nothing if the code for dragging is still loading
  await expect.poll(dragAndMeasure, { interval: 500 }).toBeLessThan(x - width / 2)
  // Letting go of the mouse after a drag must not count as a click on the card, which would open a
  // second page.
  expect(await page.locator('[data-page]').count()).toBe(1)

  await card.click()
  await page.locator('[data-page="ProductDetailPage"]').waitFor()
  await page.goto(`${shop.address}/produto/1009`)
  const product = page.locator('[data-page="ProductDetailPage"]')
  await product.getByRole('button', { name: 'Comprar' }).first().click()
  // Centred: (1280 - 600) / 2 = 340.
  expect(await product.locator('main').boundingBox()).toMatchObject({ x: 340, width: 600 })
  const sheet = page.getByRole('dialog').filter({ hasText: 'Adicionado ao carrinho' })
  expect(await sheet.boundingBox()).toMatchObject({ x: 340, width: 600 })
  await page.close()
})
