/*
 * Tests the product list of a signed-in customer with a real controller and a fake
 * `IntersectionObserver`, since the end of the list is reached by calling `reachEnd` rather than
 * by scrolling. One test empties the list page by page, and the other checks where the button to
 * all lists leads.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { ListProductsController } from '#/products/controllers/favorites/ListProductsController'
import { resetAppAndCollectNotices, signIn } from '#/products/controllers/product/fixtures'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { push, replaceAll, stack } from '#/routes/stack'
import { ListProducts } from './ListProducts'

/** Elisa's list with 45 products. */
const list = { idList: 88, nameList: 'Minha oficina', public: true, defaultList: false }

/** Scrolls to the end of the list. */
let reachEnd: () => void

beforeEach(() => {
  resetAppAndCollectNotices()
  signIn({ codCliente: 1006 })
  // A function that returns an object can be called with `new`, while an arrow function can't.
  // `reachEnd` belongs to the observer created last, and `disconnect` leaves it in place.
  vi.stubGlobal('IntersectionObserver', function createObserver(onChange: (entries: object[]) => void) {
    reachEnd = () => onChange([{ isIntersecting: true }])
    return { observe() {}, disconnect() {} }
  })
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

async function openList() {
  const controller = new ListProductsController(list)
  render(<ListProducts controller={controller} isOwner />)
  // This button appears with products and with an empty list, but not before loading has ended.
  await screen.findByText('Ver todas as listas')
  return controller
}

test('a list says that it is empty only after its last product was removed, not while it is loading the next ones', async () => {
  const controller = await openList()
  const removeLoadedProducts = () =>
    act(async () => {
      // The order matters: the mode decides what the last call does with the selected products.
      controller.startSelection('remove')
      controller.selectAllProducts(true)
      await controller.removeOrAddSelected()
    })
  expect(controller.products).toHaveLength(20)
  await removeLoadedProducts()
  // Nothing is loaded now, but more pages remain, so the empty text must not show.
  expect(screen.queryByText('Ops, que pena!')).toBeNull()
  act(reachEnd)
  // 45 products less the 20 removed leave 25.
  await vi.waitFor(() => expect(controller.products).toHaveLength(25))
  await removeLoadedProducts()
  act(reachEnd)
  await screen.findByText('Ops, que pena!')
})

test.each([
  ['goes back to the lists', ['FavoritesPage', 'SearchPage', 'CartPage'] as const, ['FavoritesPage']],
  ['opens the lists if they aren’t open', ['HomePage', 'CartPage'] as const, ['FavoritesPage']],
])('“Ver todas as listas” %s', async (_, [firstPage, ...pages], expected) => {
  scope.navigatorState = new NavigatorStateKVO()
  void replaceAll(firstPage, { isMenuTab: true })
  const { id } = stack.top!
  for (const page of pages) void push(page)
  await openList()
  fireEvent.click(screen.getByText('Ver todas as listas'))
  expect(stack.entries.map(({ name }) => name)).toEqual(expected)
  // An unchanged id proves that the existing page was uncovered, not replaced by a new one with
  // the same name.
  expect(stack.top!.id === id).toBe(firstPage === 'FavoritesPage')
})
