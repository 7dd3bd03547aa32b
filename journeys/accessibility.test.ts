import AxeBuilder from '@axe-core/playwright'
import { expect, test } from 'vitest'
import { openShop } from './shop'

const shop = openShop()

test.each([
  ['the home', '/', 'Principais categorias'],
  ['a product', '/produto/1010', 'Compre junto'],
  ['a sold-out product', '/produto/1003', 'Avisa-me quando chegar'],
  ['a list of products', '/busca?q=furadeira', 'Adicionar ao carrinho'],
])('%s: every control has a name, every text can be read', async (_, path, landmark) => {
  const page = await shop.visit(path)
  await page.getByText(landmark).first().waitFor()
  const { violations } = await new AxeBuilder({ page }).include('[data-page]:not([inert])').analyze()
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes.map(node => node.html.slice(0, 120)).join(' | ')}`)).toEqual([])
})
