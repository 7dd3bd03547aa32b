/*
 * Draws rating tiles from raw JSON, so `ProductRatingModel.fromJson` is tested together with the
 * tile.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { ProductRatingModel } from '#/products/models/ProductRatingModel'
import { ProductRatingTile } from './ProductRatingTile'

afterEach(cleanup)

test.each([
  ['half a star, shown as a whole one', { nota: 3.5, uf: ' ', cidade: '' }, '4.0 de 5 estrelas', 'Ana'],
  ['no stars', { nota: 0, cidade: 'Santos', uf: 'SP' }, '0.0 de 5 estrelas', 'Ana / Santos - SP'],
  ['a link that leads to no web page', { nota: 5, urlVideo: 'javascript:alert(1)' }, '5.0 de 5 estrelas', 'Ana'],
])('a rating with %s', (_, rating, stars, text) => {
  const { container } = render(<ProductRatingTile rating={ProductRatingModel.fromJson({ nomeAvaliador: 'Ana', ...rating })} />)
  screen.getByRole('img', { name: stars })
  // Comparing the whole text also proves that the blank `uf` leaves no " - " after the name.
  expect(container.textContent).toBe(text)
  // None of these ratings has a usable video or a text to expand, so no button may appear.
  expect(screen.queryByRole('button')).toBeNull()
})
