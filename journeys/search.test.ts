/*
 * Follows one search from the first letters to a product and back. The search page stays in the
 * document below the product, so its text, results and filter can be checked again after the
 * return.
 */
import { expect, test } from 'vitest'
import { openShop } from './shop'

const shop = openShop()

test('a customer types a few letters, chooses a suggestion, filters the results and comes back to them from a product', async () => {
  const page = await shop.visit()
  await page.getByRole('button', { name: 'Buscar...' }).click()
  const field = page.getByRole('searchbox')
  // The keys typed next go to whatever has the focus, so the field must have received it by itself
  // first.
  await field.and(page.locator(':focus')).waitFor()
  await page.keyboard.type('furad')
  // the home, which is still open below, has drills too
  const search = page.locator('[data-page=SearchPage]')
  await search.getByRole('button', { name: 'furadeira de impacto' }).first().click()

  const products = search.locator('article')
  await products.first().waitFor()
  expect(await field.inputValue()).toBe('furadeira de impacto')
  await page.getByRole('button', { name: 'Filtrar e ordenar' }).click()
  await page.getByRole('button', { name: 'Marcas' }).click()
  await page.getByRole('checkbox', { name: 'Brenork' }).click()
  // The locator is evaluated anew each time, so this waits until no product of another brand is
  // left, not just until one has gone.
  await products.filter({ hasNotText: 'Brenork' }).first().waitFor({ state: 'detached' })

  // The first step back closes the filters; the one after the product returns to the results.
  await page.goBack()
  await products.first().getByRole('heading').click()
  await page.locator('[data-page=ProductDetailPage]').waitFor()
  await page.goBack()
  await page.locator('[data-page=SearchPage]:not([inert])').waitFor()
  expect(await products.first().textContent()).toContain('Brenork')
})
