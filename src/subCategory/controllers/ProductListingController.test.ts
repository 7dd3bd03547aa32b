import { beforeEach, expect, test, vi } from 'vitest'
import { products } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import type { ProductListingController } from './ProductListingController'
import { SectorProductsController } from './SectorProductsController'
import { SubCategoryProductsController } from './SubCategoryProductsController'

const [category, saws] = [1, 18]
const offered = products.filter(each => each.subCategory.id === saws && each.availability === 'sale')
const bestSellers = [...offered].sort((one, other) => other.sold - one.sold).map(each => each.code)
const cheapest = [...offered].sort((one, other) => one.cashPrice - other.cashPrice).map(each => each.code)

let listing: ProductListingController

const settled = () => vi.waitFor(() => expect([listing.isLoading, listing.loadingMore]).toEqual([false, false]))
const shown = () => listing.products?.map(product => product.code)

beforeEach(async () => {
  listing = new SubCategoryProductsController(category, saws)
  await settled()
})

test('the pages follow each other, each one once, until the last', async () => {
  expect(shown()).toEqual(bestSellers.slice(0, 20))
  await Promise.all([listing.loadMore(), listing.loadMore()])
  expect(shown()).toEqual(bestSellers.slice(0, 40))
  for (let page = 3; page < 10; page++) await listing.loadMore()
  expect(shown()).toEqual(bestSellers)
  expect(listing.page).toBe(listing.maxPages)
})

test.each([
  ['no connection', () => sandbox.drop('page=2')],
  ['no answer', () => sandbox.answer('page=2', 500)],
])('a next page lost for %s is asked for again', async (_, fail) => {
  fail()
  await listing.loadMore()
  expect(listing).toMatchObject({ page: 1, hasFailedMore: true, loadingMore: false })
  sandbox.heal()
  await listing.loadMore()
  expect(listing.hasFailedMore).toBe(false)
  expect(shown()).toEqual(bestSellers.slice(0, 40))
})

test('of overlapping loads the newest choice counts, whatever arrives last', async () => {
  const releaseChoice = sandbox.hold('ordenacao=M')
  const releasePage = sandbox.hold('page=2')
  void listing.loadMore()
  listing.changeFilter({ ordination: 'M' })
  listing.changeFilter({ ordination: 'P' })
  await settled()
  expect(shown()).toEqual(cheapest.slice(0, 20))
  // a next page of the new list, while that of the old one is still on its way
  const more = listing.loadMore()
  await releaseChoice()
  await releasePage()
  await more
  expect(shown()).toEqual(cheapest.slice(0, 40))
})

test('a choice that could not be loaded is loaded by a second tap on it', async () => {
  const releasePage = sandbox.hold('page=2')
  void listing.loadMore()
  sandbox.drop('ordenacao=P')
  listing.changeFilter({ ordination: 'P' })
  await settled()
  expect(listing.failure).toEqual({ reason: 'failing' })
  await releasePage()
  expect(shown()).toBeUndefined()
  sandbox.heal()
  listing.changeFilter({ ordination: 'P' })
  await settled()
  expect(listing.failure).toBeUndefined()
  expect(shown()).toEqual(cheapest.slice(0, 20))
})

test('a service in trouble is a failure, and the retry brings the products', async () => {
  sandbox.answer('/marca/', 503)
  listing = new SubCategoryProductsController(category, saws)
  await settled()
  expect(listing).toMatchObject({ products: undefined, failure: { reason: 'failing' } })
  sandbox.heal()
  await listing.load()
  expect(shown()).toEqual(bestSellers.slice(0, 20))
})

test('sector, brand and price narrow the list together until they are cleared', async () => {
  await listing.loadFilterOptions()
  const [, range] = listing.priceRanges!
  const wanted = offered.filter(({ cashPrice }) => cashPrice >= range!.minValue && cashPrice <= range!.maxValue)
  const { sector, brand } = wanted[0]!
  expect(listing.sectors?.map(each => each.codSetor)).toContain(sector.id)
  expect(listing.brands?.map(each => each.brandId)).toContain(brand.id)
  expect(listing.priceRanges?.at(-1)?.maxValue).toBe(Math.max(...offered.map(each => each.cashPrice)))

  listing.changeFilter({ sector: sector.id })
  listing.changeFilter({ brand: brand.id })
  listing.changeFilter({ priceRange: range })
  await settled()
  const codes = wanted.filter(each => each.sector === sector && each.brand === brand).map(each => each.code)
  expect(shown()?.sort()).toEqual(codes.sort())

  listing.clearFilter()
  await settled()
  expect(shown()).toEqual(bestSellers.slice(0, 20))
})

test('what the panel lacks is asked for again when it opens', async () => {
  sandbox.drop('/marcas/elastic')
  await listing.loadFilterOptions()
  expect(listing.sectors?.length).toBeGreaterThan(1)
  expect(listing.brands).toBeUndefined()
  sandbox.heal()
  listing.openFilter()
  await vi.waitFor(() => expect(listing.brands?.length).toBeGreaterThan(5))
})

test('a sector puts each page in order by plain character codes', async () => {
  const sector = offered[0]!.sector.id
  listing = new SectorProductsController(category, saws, sector)
  await settled()
  listing.changeFilter({ ordination: 'A' })
  await settled()
  const names = listing.products!.map(product => product.name)
  expect(names.length).toBeGreaterThan(10)
  expect(names).toEqual([...names].sort())
})
