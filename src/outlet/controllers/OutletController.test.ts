/*
 * Checks the outlet's list against a sandbox that stands in for the service and can drop requests
 * or give prepared answers. Most tests open a controller, disturb the service, and then look at
 * which products, page and failure remain.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { sandbox } from '#sandbox/index'
import { OutletController } from './OutletController'

const outlet = '/api/produtos/outlet'

// Without this, a dropped or prepared answer would also affect the next test.
afterEach(() => sandbox.heal())

async function openOutlet() {
  const controller = new OutletController()
  // The constructor starts loading but can't return a promise, so wait for the flag. It also turns
  // false after a failure, which lets the failure tests use this function too.
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test('all pages are sorted as the customer has chosen, and a new sorting starts at the first page', async () => {
  const controller = await openOutlet()
  expect(controller).toMatchObject({ page: 1, pageSize: 20, failure: undefined })
  await controller.loadMore()
  controller.changeSortOrder('precoVendaAsc')
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(controller.page).toBe(1)
  await controller.loadMore()
  // Two pages of 20 make 40. If the new sorting had kept the two pages loaded before it, there
  // would be more.
  const prices = controller.products!.map(offer => offer.cashPrice)
  expect(prices).toHaveLength(40)
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))
})

test('a customer who returns sees the updated list, or the old one if the service can’t be reached', async () => {
  const controller = await openOutlet()
  await controller.loadMore()
  const { products, listNumber } = controller
  sandbox.drop(outlet)
  await controller.reloadShownPages()
  expect(controller).toMatchObject({ products, failure: undefined })

  sandbox.heal()
  // Only the first page gets this answer. `totalpages` must be there, as an answer without it
  // counts as a failure.
  sandbox.answer('page=1', 200, { meta: { totalpages: 2 }, results: [{ codProduto: 7 }] })
  await controller.reloadShownPages()
  // One product from the prepared first page and 20 from the second: both shown pages were loaded
  // again.
  expect(controller.products).toHaveLength(21)
  expect(controller.products![0]!.code).toBe(7)
  expect(controller.listNumber).toBe(listNumber)
})

test('a customer who returns after a failed change of the sorting sees every offer once', async () => {
  const controller = await openOutlet()
  await controller.loadMore()
  sandbox.drop(outlet)
  controller.changeSortOrder('precoVendaAsc')
  await vi.waitFor(() => expect(controller.failure).toBeDefined())
  sandbox.heal()
  await controller.reloadShownPages()
  // Load everything, because an offer could also be repeated on a later page.
  while (controller.page < controller.maxPages) await controller.loadMore()
  const codes = controller.products!.map(({ code }) => code)
  expect(codes.length).toBeGreaterThan(40)
  expect(new Set(codes).size).toBe(codes.length)
})

test.each([
  ['no connection', () => sandbox.drop(outlet)],
  ['a status other than 200', () => sandbox.answer(outlet, 500)],
  ['an answer without the number of pages', () => sandbox.answer(outlet, 200, { meta: {}, results: [] })],
])('%s is a failure, not an empty outlet', async (_, fail) => {
  // This must come before `openOutlet`, as the constructor sends the first request at once.
  fail()
  const controller = await openOutlet()
  expect(controller).toMatchObject({ products: undefined, failure: {} })
  sandbox.heal()
  await controller.load()
  expect(controller).toMatchObject({ failure: undefined })
  expect(controller.products).toHaveLength(20)
})

// The service's dates are read as Brazilian time, three hours behind UTC, so the first one is
// 02:59:59 UTC on 1 January 2027.
test.each([
  ['31/12/2026 23:59:59', Date.parse('2026-12-31T23:59:59-03:00')],
  ['', 0],
  ['amanhã', 0],
])('an offer until "%s" ends at %i', (dataLimite, end) => {
  expect(ProductOutletModel.fromJson({ dataLimite }).end).toBe(end)
})
