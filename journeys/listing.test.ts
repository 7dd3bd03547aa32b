import { expect, test } from 'vitest'
import { products } from '#sandbox/catalogue'
import { openShop } from './shop'

const shop = openShop()

const hammers = products.filter(
  ({ subCategory, availability }) => subCategory.name === 'Martelos e Machados' && availability === 'sale',
)
const dearest = hammers.reduce((one, other) => (other.cashPrice > one.cashPrice ? other : one))

test('from the categories over a filter to the dearest hammer in the cart', async () => {
  const page = await shop.visit()
  const button = (name: string) => page.locator('[data-page]:not([inert])').getByRole('button', { name })
  await button('Categorias').tap()
  await button('Ferramentas Manuais').tap()
  await button('Martelos e Machados').tap()

  await button('Filtrar').tap()
  await page.getByRole('button', { name: 'Ordenar por' }).tap()
  await page.getByRole('checkbox', { name: 'Maior preço' }).tap()
  await page.getByRole('button', { name: 'Fechar filtros' }).tap()
  const first = page.locator('article').first()
  await expect.poll(() => first.getByRole('heading').innerText()).toBe(dearest.name)

  await first.tap()
  // the bar at the foot leaves as soon as this one is in sight
  await page.locator('[data-page=ProductDetailPage] main').getByRole('button', { name: 'Comprar', exact: true }).tap()
  await page.getByText('Adicionado ao carrinho').waitFor()
  await page.goBack()
  await button('Voltar').tap()
  await button('Carrinho 1 produto').waitFor()
})

test('a button that adds to the cart can be seen while it works, though its label has gone', async () => {
  const page = await shop.visit('/busca?q=disco')
  const add = page.getByRole('button', { name: 'Adicionar ao carrinho' }).first()
  await add.waitFor()
  // this request gets no answer
  await page.route(/checkout\.sandbox/, () => undefined)
  await add.tap()
  const colours = () =>
    add.evaluate(button => {
      const { color, borderTopColor } = getComputedStyle(button)
      return { label: color, others: [borderTopColor, getComputedStyle(button, '::after').borderTopColor] }
    })
  const none = 'rgba(0, 0, 0, 0)'
  await expect.poll(async () => (await colours()).label).toBe(none)
  expect((await colours()).others).not.toContain(none)
})
