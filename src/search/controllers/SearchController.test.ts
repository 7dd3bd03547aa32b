/*
 * Runs SearchController against the sandbox, which answers its requests, and checks
 * findRedirectTarget separately with plain links. A typical test creates a controller, starts a
 * search, waits for loading to end, and then inspects the controller's fields or the page stack.
 * Tests of overlapping requests and failures first tell the sandbox to hold, delay, drop or
 * replace certain answers. The page stack and the focus spy are shared by the tests, so they are
 * reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { pop, push, replaceAll, stack } from '#/routes/stack'
import type { FacetGroup } from '#/search/models/CustomFilterModel'
import { receivedRecords } from '#sandbox/analytics/records'
import { sandbox } from '#sandbox/index'
import { findRedirectTarget } from './redirects'
import { SearchController } from './SearchController'

const requestFocus = vi.fn()

beforeEach(() => {
  // The search page must be on top before a test creates a controller, which remembers that page's
  // id and follows a redirect to a page only while the same id is on top.
  void replaceAll('SearchPage', {})
  // A redirect to a category changes the tab through this object.
  scope.navigatorState = new NavigatorStateKVO()
  requestFocus.mockClear()
})

/**
 * With empty parameters the constructor starts no search and only fetches the popular searches. A
 * `text`, `brand` or `hotSite` makes it search at once.
 */
const createController = (params = {}) => new SearchController(params, requestFocus)
/**
 * Useful only if `isLoading` is already true when the wait starts, as the first check happens
 * immediately.
 */
const waitUntilLoaded = (controller: SearchController) => vi.waitFor(() => expect(controller.isLoading).toBe(false))
const names = ({ products }: SearchController) => products?.map(({ name }) => name) ?? []
/**
 * Removes duplicates and sorts, so that comparisons don't depend on the order of the products.
 */
const brandsOf = ({ products }: SearchController) => [...new Set(products?.map(product => product.nameManufacturer))].sort()

/**
 * Pass a controller to continue with its state, for example to overlap two searches.
 * `callShowResults` also resets the filter.
 */
async function search(text: string, controller = createController()) {
  controller.callShowResults(text)
  await waitUntilLoaded(controller)
  return controller
}

// The last column is the text in the search field. It is empty for a hot site, while a corrected
// spelling replaces the typed one.
test.each([
  ['super ofertas', { mode: 'hotSite', text: 'super ofertas' }, ''],
  ['furadera', { mode: 'text', text: 'furadeira de impacto' }, 'furadeira de impacto'],
  ['quarvo', { mode: 'brand', text: 'quarvo' }, 'quarvo'],
])('a search for "%s" shows the results that the service redirects to', async (text, query, shownText) => {
  const controller = await search(text)
  // The redirect is written into the controller's query object, so `query` holds the target of the
  // redirect and not the typed search.
  expect(controller).toMatchObject({ query, text: shownText, showResults: true })
  expect(controller.products).toHaveLength(20)
})

test('a search survives a reload until the customer clears it', async () => {
  const controller = await search(' serra ')
  expect(stack.top!.params).toEqual({ text: 'serra' })
  // A second controller built from the saved parameters plays the part of the reloaded page. Its
  // constructor searches for "serra" again.
  const reloaded = createController(stack.top!.params)
  await waitUntilLoaded(reloaded)
  expect(names(reloaded)).toEqual(names(controller))
  reloaded.clearSearchOrClosePage()
  expect(stack.top!.params).toEqual({})
})

test('a search for an exclusive price opens its product, and going back leads to an empty search', async () => {
  const controller = await search('preço exclusivo')
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: 0, pplCode: 'TORVALE15' } })
  pop()
  // The controller waits for the product page to close before it empties and focuses the field,
  // which happens some time after `pop` returns.
  await vi.waitFor(() => expect(requestFocus).toHaveBeenCalled())
  expect(controller).toMatchObject({ text: '', showResults: false })
})

test('a search for a category replaces the search page with the category', async () => {
  await search('jardim e limpeza')
  const category = { categoryId: 9, slug: 'jardim-e-limpeza', title: 'jardim e limpeza' }
  // The arrays must have equal lengths, so this also proves that the search page is gone.
  expect(stack.entries).toMatchObject([{ name: 'CategoriesPage' }, { name: 'SubCategoriePage', params: category }])
})

// Each row breaks one of the two conditions for following a redirect: the search page is still on
// top, and results are still being shown.
test.each([
  ['has opened another page', () => void push('CartPage'), 'CartPage'],
  ['has cleared the search', (controller: SearchController) => controller.clearSearchOrClosePage(), 'SearchPage'],
])('a late redirect to a page is ignored if the customer %s', async (_, leave, page) => {
  const controller = createController()
  // Not awaited yet: `search` runs up to its first `await`, so the request is under way when the
  // customer leaves.
  const searching = search('jardim e limpeza', controller)
  leave(controller)
  await searching
  expect(stack.top).toMatchObject({ name: page })
})

// The loop allows five redirects, so it gives up after six answers that each lead to another
// search. That counts as finding nothing, not as a failure.
test('a search that the service redirects without end shows no products', async () => {
  expect(await search('volta e meia')).toMatchObject({ products: [], failure: undefined, isLoading: false })
})

/**
 * The title equals the slug unless the slug has hyphens, which become spaces in the title.
 */
const category = (categoryId: number, slug: string, title = slug) => ({
  page: 'SubCategoriePage',
  params: { categoryId, slug, title },
})

// Covers the edges of parsing: a query string after a category is ignored,
// "/setor/12/28/betoneiras" takes 12 as the id and skips 28, "promo" isn't a numeric id, and a
// slash at the end adds no part. An unknown kind such as "marca" falls back to a brand search for
// the typed text.
test.each([
  ['https://www.torvale.sandbox/categorias/7/solda', category(7, 'solda')],
  ['https://www.torvale.sandbox/categorias/110/abrasivos-e-lixas?x=1', category(110, 'abrasivos-e-lixas', 'abrasivos e lixas')],
  ['/setor/12/28/betoneiras', category(12, 'betoneiras')],
  ['/categorias/promo/solda', undefined],
  ['/busca?origem=x&q=serra%20m%C3%A1rmore%20%26%20cia', { mode: 'text', text: 'serra mármore & cia' }],
  ['/hotsite/dia%20dos%20pais', { mode: 'hotSite', text: 'dia dos pais' }],
  ['/ppl/abc123/', { page: 'ProductDetailPage', params: { productId: 0, pplCode: 'abc123' } }],
  ['/marca/x', { mode: 'brand', text: 'typed' }],
])('the redirect to %s is understood', (link, expected) => {
  expect(findRedirectTarget(link, { mode: 'text', text: 'typed' })).toEqual(expected)
})

// Several of these characters have a meaning of their own in a URL: unescaped, "&" would end the
// parameter and "#" would start the fragment, losing "5m".
test.each(['trena & 5m', 'trena # 5m', 'trena % 5m', 'trena "5m"', "trena '5m'", 'trena + 5m', 'trena 🔨 5m'])(
  'special characters in %s reach the service unchanged',
  async text => {
    const productNames = names(await search(text))
    // Without this check, the loop below would pass on an empty list.
    expect(productNames).not.toHaveLength(0)
    // The word boundaries reject sizes such as "15m" or "5mm".
    for (const name of productNames) expect(name).toMatch(/^Trena .*\b5m\b/)
  },
)

test('if two searches overlap, only the results of the newer one are shown', async () => {
  // Keeps back the answer for "trena" until `release` is called, so the older search finishes
  // after the newer one.
  const release = sandbox.hold('terms=trena')
  const controller = createController()
  controller.callShowResults('trena')
  await search('martelo', controller)
  await release()
  expect(controller).toMatchObject({ text: 'martelo', isLoading: false })
  for (const name of names(controller)) expect(name).toMatch(/^Martel/)
})

test('suggestions are loaded at every keystroke, and late ones for an earlier text are ignored', async () => {
  const fetchSpy = vi.spyOn(sandbox, 'fetch')
  const release = sandbox.hold('prefix=tre')
  const controller = createController()
  // Kept without awaiting, because its answer is held. Awaiting it after the release makes sure
  // that the late answer has been processed before the second check.
  const older = controller.setTextAndLoadSuggestions('tre')
  await controller.setTextAndLoadSuggestions('m')
  await controller.setTextAndLoadSuggestions('mart')
  expect(controller.suggestions).toContain('martelo unha')
  await release()
  await older
  expect(controller.suggestions).toContain('martelo unha')

  // A blank text empties the list without a request, which is why the prefixes below contain no
  // fourth entry.
  await controller.setTextAndLoadSuggestions('')
  expect(controller.suggestions).toEqual([])
  // Requests without a prefix, such as the one for popular searches, become an empty array and
  // vanish in `flatMap`.
  const prefixes = fetchSpy.mock.calls.flatMap(([{ url }]) => new URL(url).searchParams.get('prefix') ?? [])
  expect(prefixes).toEqual(['tre', 'm', 'mart'])
})

test.each([
  ['there is no network', () => sandbox.drop(''), 'offline'],
  ['their service fails', () => sandbox.answer('/popular', 500), 'failing'],
])('if %s, the popular searches are loaded again as soon as suggestions arrive', async (_, fail, reason) => {
  // Must come before the controller is created, because its constructor already fetches the
  // popular searches.
  fail()
  const controller = createController()
  await vi.waitFor(() => expect(controller.popularFailure?.reason).toBe(reason))
  sandbox.heal()
  // Any successful answer triggers the retry, even an empty list of suggestions. The retry isn't
  // part of the awaited promise, hence the wait below.
  await controller.setTextAndLoadSuggestions('zzz')
  await vi.waitFor(() => expect(controller.popularSearches).toHaveLength(10))
  expect(controller.popularFailure).toBeUndefined()
})

// The reported text is the one after redirects to another search. A search that finds nothing or
// opens a category is still reported, with no items.
test.each([
  ['trena', 'trena', 20],
  ['furadera', 'furadeira de impacto', 20],
  ['volta e meia', 'volta e meia', 0],
  ['jardim e limpeza', 'jardim e limpeza', 0],
])('a search for "%s" is reported to the recommendation service', async (text, query, count) => {
  // Empties the shared array in place, so that records of earlier tests don't count.
  receivedRecords.length = 0
  await search(text)
  // The controller doesn't wait for the report, so it may arrive after loading has ended.
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(1))
  expect(receivedRecords[0]?.record).toMatchObject({ event: 'search', query, items: { length: count } })
})

// The products wait at most 500 ms for the banner: 60 ms is soon enough, while after 3000 ms they
// have long been shown.
test.each([
  ['wait for the banner above them, which would push them down', 60, true],
  ['don’t wait for a slow banner', 3000, false],
])('the products of a brand %s', async (_, delay, isBannerThere) => {
  sandbox.delay('/colecao/', delay)
  // The name must be in capitals, otherwise the controller doesn't request a banner.
  const controller = createController({ brand: 'KVO' })
  await vi.waitFor(() => expect(controller.products?.length).toBeGreaterThan(0))
  // `bannerUrl` is undefined only while the banner is loading.
  expect(controller.bannerUrl !== undefined).toBe(isBannerThere)
})

test('the banner of a brand is loaded over https', async () => {
  sandbox.answer('/colecao/', 200, { results: { bannerImagem: 'http://fotos.example/kvo.jpg' } })
  const controller = createController({ brand: 'KVO' })
  await vi.waitFor(() => expect(controller.bannerUrl).toBe('https://fotos.example/kvo.jpg'))
})

test('the next page of products continues the latest search, not the brand that the page was opened for', async () => {
  const controller = createController({ brand: 'KVO' })
  await search('quarvo', controller)
  await controller.loadMore()
  expect(controller.products!.length).toBeGreaterThan(20)
  expect(brandsOf(controller)).toEqual(['Quarvo'])

  // Now the change goes the other way, from a brand to a text search, so the brand mode must not
  // linger.
  await search('esmerilhadeira angular', controller)
  await controller.loadMore()
  expect(controller.products!.length).toBeGreaterThan(20)
  for (const name of names(controller)) expect(name).toMatch(/^Esmerilhadeira Angular/)
})

test('if the next page of products fails, the customer can load it again', async () => {
  const controller = await search('furadeira')
  sandbox.drop('')
  const notice = vi.spyOn(OurSnackbar, 'snackBarOf')
  await controller.loadMore()
  // The page number stays at 1 after the failure, so the next attempt asks for page 2 again
  // instead of skipping it.
  expect(controller).toMatchObject({ page: 1, hasLoadMoreFailed: true, loadingMore: false })
  expect(notice).toHaveBeenCalledWith(true, 'Sem internet, por favor verifique!')
  sandbox.heal()
  await controller.loadMore()
  expect(controller).toMatchObject({ page: 2, hasLoadMoreFailed: false })
  // Two pages of 20 with 40 different codes: the retry neither repeated the first page nor added
  // products twice.
  expect(new Set(controller.products!.map(({ code }) => code)).size).toBe(40)
})

test.each(['sem conexão', 'erro 500', 'resposta quebrada'])(
  'after a search for "%s" has failed, another search works',
  async text => {
    const controller = await search(text)
    expect(controller.failure).toBeDefined()
    // Sets the query directly, so `load` alone has to replace the failure with results.
    controller.query = { mode: 'text', text: 'trena' }
    await controller.load()
    expect(controller).toMatchObject({ failure: undefined, isLoading: false })
    expect(controller.products).toHaveLength(20)
  },
)

test('chosen filters add up, and a second tap removes one', async () => {
  const controller = await search('furadeira')
  const tap = async (group: FacetGroup, label: string) => {
    // Facets are looked up in the latest results, so a label must occur there when it is tapped.
    controller.changeFilter({ group, facet: controller.filterResults[group].find(facet => facet.label === label)! })
    await waitUntilLoaded(controller)
  }
  await tap('brands', 'Tolma')
  await tap('brands', 'KVO')
  await tap('priceRanges', 'R$ 250 - R$ 500')
  expect(brandsOf(controller)).toEqual(['KVO', 'Tolma'])
  for (const { billetPrice } of controller.products!) expect(billetPrice).toBeCloseTo(375, -3)
  await tap('brands', 'KVO')
  expect(brandsOf(controller)).toEqual(['Tolma'])

  await tap('deliveryExpress', 'Sim')
  expect(controller.filterSelected.deliveryExpress).toHaveLength(1)
  controller.changeFilter({ sortBy: 'ascPrice' })
  await waitUntilLoaded(controller)
  const prices = controller.products!.map(({ billetPrice }) => billetPrice)
  // `toSorted` returns a copy, so `prices` keeps the order in which the products arrived.
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))
  // Choosing a sort order is expected to drop the express delivery filter but keep the price
  // range.
  expect(controller.filterSelected).toMatchObject({ deliveryExpress: [], priceRanges: [{ label: 'R$ 250 - R$ 500' }] })

  await search('trena', controller)
  expect(controller).toMatchObject({ filterApplied: false, filterSelected: { sortBy: 'relevance', brands: [] } })
})

test('going back leads from a new text to the earlier results, and from results out of the page', async () => {
  const controller = await search('trena')
  // Hides the results but keeps `query`, from which `returnToResults` restores "trena" over the
  // newly typed "mart".
  controller.showSuggestions()
  controller.setTextAndLoadSuggestions('mart')
  expect(controller.returnToResults()).toBe(true)
  expect(controller).toMatchObject({ text: 'trena', showResults: true })
  // False because the results are already visible, so going back closes the page.
  expect(controller.returnToResults()).toBe(false)

  // Clearing also removes `query`, so there is nothing left to return to.
  controller.clearSearchOrClosePage()
  expect(controller).toMatchObject({ text: '', showResults: false })
  expect(controller.returnToResults()).toBe(false)
})
