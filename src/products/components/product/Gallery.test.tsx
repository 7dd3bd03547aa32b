/*
 * Checks which of the share and favourite buttons the gallery offers while a product is available,
 * sold out or discontinued. Each case loads a product page, changes the stock fields of the loaded
 * product, renders the gallery and compares the button labels in their order.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { Gallery } from './Gallery'
import { productToPageFields } from './productPageFields'

beforeEach(() => {
  resetAppAndCollectNotices()
})
afterEach(cleanup)

test.each([
  ['an outlet offer', 'OUTLET30', {}, ['Compartilhar', 'Adicionar aos favoritos']],
  ['a sold-out outlet offer', 'OUTLET30', { stock: 0 }, ['Adicionar aos favoritos']],
  ['a discontinued outlet offer', 'OUTLET30', { stock: 0, outOfLine: true }, []],
  ['a discontinued product', 'TORVALE15', { stock: 0, outOfLine: true }, ['Compartilhar', 'Adicionar aos favoritos']],
])('the buttons for %s', async (_, pplCode, state, expected) => {
  const controller = await loadProductPage(0, { pplCode })
  // Changes the controller's own product, because the gallery reads its state from the controller
  // and its texts from `fields`.
  const product = Object.assign(controller.product!, state)
  render(<Gallery controller={controller} fields={productToPageFields(product)} />)
  const buttons = screen.queryAllByRole('button', { name: /Compartilhar|favoritos/ })
  expect(buttons.map(button => button.getAttribute('aria-label'))).toEqual(expected)
})
