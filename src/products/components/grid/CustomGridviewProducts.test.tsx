/*
 * Tests how the grid divides products into pages and when it asks for more. A fake
 * `IntersectionObserver` stores its callback in `reachEnd`, so a test can simulate the end coming
 * into view, and can tell from an undefined value that nothing is being watched. Cards are drawn
 * in batches, so the tests wait before they check the result.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { createCardRenderer } from '../card/ChooseGenericCard'
import { CustomGridviewProducts } from './CustomGridviewProducts'

/** Scrolls to the end of the grid. Undefined while the grid wouldn't load more there. */
let reachEnd: (() => void) | undefined

beforeEach(() => {
  reachEnd = undefined
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: (entries: object[]) => void) {
        reachEnd = () => callback([{ isIntersecting: true }])
      }
      observe() {}
      /**
       * Clears the callback whichever observer is disconnected, so the fake suits a grid with one
       * observer at a time.
       */
      disconnect() {
        reachEnd = undefined
      }
    },
  )
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

/**
 * The codes start at 0 and make each name unique, so a comparison of names also checks the order.
 */
const createProducts = (count: number) =>
  Array.from({ length: count }, (_, code) => ProductCardModel.create({ code, name: `Martelo ${code}` }))
const cards = () => screen.getAllByRole('article').map(card => card.querySelector('h3')?.textContent)
/**
 * `queryAll` returns an empty list where `getAll` would throw, which the cases without arrows
 * need.
 */
const arrows = () =>
  screen.queryAllByRole('button', { name: /Ir para a página/ }).map(button => button.getAttribute('aria-label'))

// With 55 products in three pages, the bar of page 2 leads to 1 and 3, and that of page 3 leads to
// 2. In the last case just one page counts as loaded, so the 55 products stay together without a
// bar.
test.each([
  [20, 1, 5, []],
  [40, 2, 5, ['Ir para a página 1']],
  [55, 3, 3, ['Ir para a página 1', 'Ir para a página 3', 'Ir para a página 2']],
  [55, 1, 10, []],
])('%i products, %i pages of %i loaded: the arrows lead to %j', async (count, loadedPages, maxPages, expected) => {
  const products = createProducts(count)
  render(
    <CustomGridviewProducts
      renderCard={createCardRenderer('seeMore')}
      products={products}
      loadedPages={loadedPages}
      maxPages={maxPages}
    />,
  )
  await vi.waitFor(() => expect(cards()).toEqual(products.map(product => product.name)))
  expect(arrows()).toEqual(expected)
})

test('the grid loads more products near its end, but after a failure only if the customer taps the button', async () => {
  const onLoadMore = vi.fn()
  const list = { renderCard: createCardRenderer('search'), maxPages: 2, onLoadMore } as const
  const { rerender } = render(<CustomGridviewProducts {...list} products={createProducts(20)} />)
  // The grid passes on `onLoadMore` once all its products are drawn, so the observer may not exist
  // at first.
  await vi.waitFor(() => expect(reachEnd).toBeDefined())
  act(() => reachEnd?.())
  expect(onLoadMore).toHaveBeenCalledTimes(1)

  rerender(<CustomGridviewProducts {...list} products={createProducts(20)} hasFailedMore />)
  // After a failure nothing watches the end, so the second call can come from the button alone.
  expect(reachEnd).toBeUndefined()
  fireEvent.click(screen.getByRole('button', { name: 'Tentar novamente' }))
  expect(onLoadMore).toHaveBeenCalledTimes(2)

  // Now both pages are loaded, so there is nothing left to watch for.
  rerender(<CustomGridviewProducts {...list} products={createProducts(40)} loadedPages={2} />)
  expect(reachEnd).toBeUndefined()
})

test('after a page without products the grid watches its end again', async () => {
  // Both renders use the same four products: the second page brought none, and only `loadedPages`
  // changes.
  const list = {
    renderCard: createCardRenderer('search'),
    maxPages: 3,
    onLoadMore: vi.fn(),
    products: createProducts(4),
  } as const
  const { rerender } = render(<CustomGridviewProducts {...list} />)
  await vi.waitFor(() => expect(reachEnd).toBeDefined())
  const reachOldEnd = reachEnd
  rerender(<CustomGridviewProducts {...list} loadedPages={2} />)
  await vi.waitFor(() => expect(reachEnd).toBeDefined())
  // Each observer creates its own function, so a different one proves that the end is watched
  // anew.
  expect(reachEnd).not.toBe(reachOldEnd)
})
