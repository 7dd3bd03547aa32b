/*
 * Shows the warranties of one product twice at the same time and checks that each list keeps its
 * own choice.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { ProductWarranties } from './ProductWarranties'

afterEach(cleanup)

test('two open product pages name their radio buttons differently, because the browser allows only one choice for each name', async () => {
  resetAppAndCollectNotices()
  const controller = await loadProductPage(1010)
  render([<ProductWarranties key="below" controller={controller} />, <ProductWarranties key="above" controller={controller} />])
  // The headers are collected before the first click, so buttons revealed by opening a list aren't
  // clicked as well.
  for (const header of screen.getAllByRole('button')) fireEvent.click(header)
  const radios = screen.getAllByRole<HTMLInputElement>('radio')
  const names = radios.map(radio => radio.name)
  // Each list has three radio buttons: 0 to 2 belong to the first, 3 to 5 to the second.
  expect(names).toEqual([...Array(3).fill(names[0]), ...Array(3).fill(names[3])])
  expect(names[0]).not.toBe(names[3])
})
