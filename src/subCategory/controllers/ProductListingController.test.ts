/*
 * Tests the listing controllers against the sandbox service: paging, overlapping loads, failures
 * with retries, and filters. The expected lists are computed from the sandbox catalogue, so they
 * follow its data. Most changes start a load without returning its promise, so the tests wait for
 * the loading flags before they compare the shown codes. The sandbox can drop, hold or replace the
 * answers to requests that match a text.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { products } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import type { ProductListingController } from './ProductListingController'
import { SectorProductsController } from './SectorProductsController'
import { SubCategoryProductsController } from './SubCategoryProductsController'

const [category, saws] = [1, 18]
/**
 * Only products with the availability "sale" are expected in the listing.
 */
const onSale = products.filter(({ subCategory, availability }) => subCategory.id === saws && availability === 'sale')
/**
 * Sorts a copy, because `sort` changes its array and `onSale` is used again below.
 */
const bestSellers = [...onSale].sort((one, other) => other.sold - one.sold).map(({ code }) => code)
const cheapest = [...onSale].sort((one, other) => one.cashPrice - other.cashPrice).map(({ code }) => code)

/**
 * Typed as the base class, so that a test can put a sector listing in its place.
 */
let listing: ProductListingController

/**
 * Checks both flags, because the first page and further pages load separately.
 */
const waitUntilLoaded = () => vi.waitFor(() => expect([listing.isLoading, listing.loadingMore]).toEqual([false, false]))
const getShownCodes = () => listing.products?.map(({ code }) => code)

// The constructor already requests the first page, so each test starts with a loaded list.
beforeEach(async () => {
  listing = new SubCategoryProductsController(category, saws)
  await waitUntilLoaded()
})

test('loadMore adds one page after another until the last, also if it is called twice at once', async () => {
  expect(getShownCodes()).toEqual(bestSellers.slice(0, 20))
  // Two calls at once must add a single page: 40 products, not 60 and no duplicates.
  await Promise.all([listing.loadMore(), listing.loadMore()])
  expect(getShownCodes()).toEqual(bestSellers.slice(0, 40))
  // Calls beyond the last page must leave the list as it is.
  for (let page = 3; page < 10; page++) await listing.loadMore()
  expect(getShownCodes()).toEqual(bestSellers)
  expect(listing.page).toBe(listing.maxPages)
})

test.each([
  ['no connection', () => sandbox.drop('page=2')],
  ['an error of the service', () => sandbox.answer('page=2', 500)],
])('if the next page fails because of %s, loadMore requests it again', async (_, fail) => {
  fail()
  await listing.loadMore()
  // `page` stays at 1 after the failure, which is why the next call asks for page 2 again.
  expect(listing).toMatchObject({ page: 1, hasLoadMoreFailed: true, loadingMore: false })
  sandbox.heal()
  await listing.loadMore()
  expect(listing.hasLoadMoreFailed).toBe(false)
  expect(getShownCodes()).toEqual(bestSellers.slice(0, 40))
})

test('if several loads overlap, the listing shows the newest choice, whichever answer arrives last', async () => {
  // Holds back two answers that will be outdated by the time they arrive: the order "M" and the
  // second page of the first list.
  const releaseChoice = sandbox.hold('ordenacao=M')
  const releasePage = sandbox.hold('page=2')
  void listing.loadMore()
  listing.changeFilter({ ordination: 'M' })
  // Replaces the choice "M" while its answer is still held, so only "P" may fill the list.
  listing.changeFilter({ ordination: 'P' })
  await waitUntilLoaded()
  expect(getShownCodes()).toEqual(cheapest.slice(0, 20))
  // request the next page of the new list while the old list's next page is still loading
  const nextPage = listing.loadMore()
  await releaseChoice()
  await releasePage()
  await nextPage
  expect(getShownCodes()).toEqual(cheapest.slice(0, 40))
})

test('if a new order fails to load, a second tap on it loads it again', async () => {
  // This page belongs to the old order and is released only after the new order has failed.
  const releasePage = sandbox.hold('page=2')
  void listing.loadMore()
  sandbox.drop('ordenacao=P')
  listing.changeFilter({ ordination: 'P' })
  await waitUntilLoaded()
  expect(listing.failure).toEqual({ reason: 'failing' })
  // The late page must not bring the old products back next to the failure.
  await releasePage()
  expect(getShownCodes()).toBeUndefined()
  sandbox.heal()
  // A tap on the current order normally does nothing; the failure is what lets this one load
  // again.
  listing.changeFilter({ ordination: 'P' })
  await waitUntilLoaded()
  expect(listing.failure).toBeUndefined()
  expect(getShownCodes()).toEqual(cheapest.slice(0, 20))
})

test('if the service fails, the listing has a failure, and a retry loads the products', async () => {
  // Has to be set before the new controller is created, because its constructor sends the request.
  sandbox.answer('/marca/', 503)
  listing = new SubCategoryProductsController(category, saws)
  await waitUntilLoaded()
  expect(listing).toMatchObject({ products: undefined, failure: { reason: 'failing' } })
  sandbox.heal()
  await listing.load()
  expect(getShownCodes()).toEqual(bestSellers.slice(0, 20))
})

test('sector, brand and price filter the products together until the filter is cleared', async () => {
  // The constructor does not load the options, so the test asks for them itself.
  await listing.loadFilterOptions()
  // Takes the second range, from 20% to 40% of the highest price.
  const [, range] = listing.priceRanges!
  // Both limits belong to the range.
  const inRange = onSale.filter(({ cashPrice }) => cashPrice >= range!.minValue && cashPrice <= range!.maxValue)
  // Sector and brand come from a product inside the range, so the three filters together match at
  // least one product.
  const { sector, brand } = inRange[0]!
  expect(listing.sectors?.map(({ codSetor }) => codSetor)).toContain(sector.id)
  expect(listing.brands?.map(({ brandId }) => brandId)).toContain(brand.id)
  // The last range ends at the full highest price, so the most expensive product is included.
  expect(listing.priceRanges?.at(-1)?.maxValue).toBe(Math.max(...onSale.map(({ cashPrice }) => cashPrice)))

  // The three changes follow without waiting. Each is merged into the filter so far, so the last
  // load carries all three.
  listing.changeFilter({ sector: sector.id })
  listing.changeFilter({ brand: brand.id })
  listing.changeFilter({ priceRange: range })
  await waitUntilLoaded()
  const codes = inRange.filter(product => product.sector === sector && product.brand === brand).map(({ code }) => code)
  // Both sides are sorted because only the set of products matters here, not their order.
  expect(getShownCodes()?.sort()).toEqual(codes.sort())

  listing.clearFilter()
  await waitUntilLoaded()
  expect(getShownCodes()).toEqual(bestSellers.slice(0, 20))
})

test('opening the filter panel loads the options that failed to load before', async () => {
  // Only the brands fail; the sectors load independently and are kept.
  sandbox.drop('/marcas/elastic')
  await listing.loadFilterOptions()
  expect(listing.sectors?.length).toBeGreaterThan(1)
  expect(listing.brands).toBeUndefined()
  sandbox.heal()
  // Opening the panel requests only the options that are still undefined, here the brands.
  listing.openFilterPanel()
  await vi.waitFor(() => expect(listing.brands?.length).toBeGreaterThan(5))
})

test('a sector sorts each page by name, comparing plain character codes, and filters by brand', async () => {
  const sector = onSale[0]!.sector.id
  listing = new SectorProductsController(category, saws, sector)
  await waitUntilLoaded()
  listing.changeFilter({ ordination: 'A' })
  await waitUntilLoaded()
  const names = listing.products!.map(product => product.name)
  expect(names.length).toBeGreaterThan(10)
  // `sort` without a comparer goes by UTF-16 code units, so "Z" comes before "a" and "á" after
  // "z". A comparison by language rules would give another order.
  expect(names).toEqual([...names].sort())

  await listing.loadFilterOptions()
  const inSector = onSale.filter(product => product.sector.id === sector)
  // The ranges are based on the highest price within this sector, not within the whole
  // sub-category.
  expect(listing.priceRanges?.at(-1)?.maxValue).toBe(Math.max(...inSector.map(({ cashPrice }) => cashPrice)))
  const { brandId, brandName } = listing.brands!.at(-1)!
  listing.changeFilter({ brand: brandId })
  await waitUntilLoaded()
  // Comparing sets checks that the brand is the only one left and that the list is not empty.
  expect(new Set(listing.products!.map(({ nameManufacturer }) => nameManufacturer))).toEqual(new Set([brandName]))
})
