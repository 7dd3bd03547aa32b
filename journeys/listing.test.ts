/*
 * Checks the way from a category to the cart, and the look of a button while it adds a product.
 * The expected first product isn't written down but computed from the sandbox's catalogue, the
 * same data that the test expects the shop to list, so the test keeps working when the catalogue
 * changes. Pages that were left may stay in the document, so most lookups are limited to the page
 * without `inert`.
 */
import { expect, test } from 'vitest'
import { products } from '#sandbox/catalogue'
import { openShop } from './shop'

const shop = openShop()

const hammers = products.filter(
  ({ subCategory, availability }) => subCategory.name === 'Martelos e Machados' && availability === 'sale',
)
/**
 * On equal prices the earlier product stays: of 40, 90 and 90, the first 90 wins. Without a start
 * value, `reduce` throws if no hammer is on sale, which stops the whole file before its tests.
 */
const mostExpensive = hammers.reduce((one, other) => (other.cashPrice > one.cashPrice ? other : one))

test('a customer finds a category, sorts its products by price and buys the most expensive one', async () => {
  const page = await shop.visit()
  const button = (name: string) => page.locator('[data-page]:not([inert])').getByRole('button', { name })
  await button('Categorias').tap()
  // the home, which may still be open, has this button too
  await page.locator('[data-page=CategoriesPage]').getByRole('button', { name: 'Ferramentas Manuais' }).tap()
  await button('Martelos e Machados').tap()

  await button('Filtrar').tap()
  await page.getByRole('button', { name: 'Ordenar por' }).tap()
  await page.getByRole('checkbox', { name: 'Maior preço' }).tap()
  await page.getByRole('button', { name: 'Fechar filtros' }).tap()
  const first = page.locator('article').first()
  // The list may still show the old order when the filters close, so the first heading is read
  // again until it matches.
  await expect.poll(() => first.getByRole('heading').innerText()).toBe(mostExpensive.name)

  await first.tap()
  // the bar at the bottom has the same button, but disappears as soon as this one is visible
  await page.locator('[data-page=ProductDetailPage] main').getByRole('button', { name: 'Comprar', exact: true }).tap()
  await page.getByText('Adicionado ao carrinho').waitFor()
  await page.goBack()
  await button('Voltar').tap()
  await button('Carrinho 1 produto').waitFor()
})

test('a button that adds a product to the cart hides its label while it works, but stays visible itself', async () => {
  const page = await shop.visit('/busca?q=disco')
  const add = page.getByRole('button', { name: 'Adicionar ao carrinho' }).first()
  await add.waitFor()
  // the request is never answered, so the button stays busy
  await page.route(/checkout\.sandbox/, () => undefined)
  await add.tap()
  // Both colours are read in one call, so they belong to the same moment. A border without a
  // colour of its own takes the text colour, so hiding the label with a transparent colour could
  // hide the outline and the `::after` border too.
  const colours = () =>
    add.evaluate(button => {
      const { color, borderTopColor } = getComputedStyle(button)
      return { label: color, others: [borderTopColor, getComputedStyle(button, '::after').borderTopColor] }
    })
  const transparent = 'rgba(0, 0, 0, 0)'
  // The busy look takes a moment to appear, so the label is polled first. After that, one reading
  // of the borders is enough.
  await expect.poll(async () => (await colours()).label).toBe(transparent)
  expect((await colours()).others).not.toContain(transparent)
})
