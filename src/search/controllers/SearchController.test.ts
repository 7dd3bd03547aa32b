import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { pop, push, replaceAll, stack } from '#/routes/stack'
import type { FacetGroup } from '#/search/models/CustomFilterModel'
import { receivedRecords } from '#sandbox/analytics/records'
import { sandbox } from '#sandbox/index'
import { readRedirect } from './redirects'
import { SearchController } from './SearchController'

const requestFocus = vi.fn()

beforeEach(() => {
  void replaceAll('SearchPage', {})
  scope.navigatorState = new NavigatorStateKVO()
  requestFocus.mockClear()
})

const open = (opening = {}) => new SearchController(opening, requestFocus)
const settled = (controller: SearchController) => vi.waitFor(() => expect(controller.isLoading).toBe(false))
const names = ({ products }: SearchController) => products?.map(({ name }) => name) ?? []
const brandsOf = ({ products }: SearchController) => [...new Set(products?.map(product => product.nameManufacturer))].sort()

async function search(text: string, controller = open()) {
  controller.callShowResults(text)
  await settled(controller)
  return controller
}

test.each([
  ['super ofertas', { mode: 'hotSite', text: 'super ofertas' }, ''],
  ['furadera', { mode: 'text', text: 'furadeira de impacto' }, 'furadeira de impacto'],
  ['quarvo', { mode: 'brand', text: 'quarvo' }, 'quarvo'],
])('"%s" is led to other results', async (text, question, shownText) => {
  const controller = await search(text)
  expect(controller).toMatchObject({ query: question, text: shownText, showResults: true })
  expect(controller.products).toHaveLength(20)
})

test('a search is still there after a reload, until it is cleared', async () => {
  const controller = await search(' serra ')
  expect(stack.top!.params).toEqual({ text: 'serra' })
  const reloaded = open(stack.top!.params)
  await settled(reloaded)
  expect(names(reloaded)).toEqual(names(controller))
  reloaded.closeSearch()
  expect(stack.top!.params).toEqual({})
})

test('an exclusive price opens its product; behind it waits an empty search', async () => {
  const controller = await search('preço exclusivo')
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: 0, pplCode: 'TORVALE15' } })
  pop()
  await vi.waitFor(() => expect(requestFocus).toHaveBeenCalled())
  expect(controller).toMatchObject({ text: '', showResults: false })
})

test('a category takes the place of the search', async () => {
  await search('jardim e limpeza')
  const category = { categoryId: 9, slug: 'jardim-e-limpeza', title: 'jardim e limpeza' }
  expect(stack.entries).toMatchObject([{ name: 'CategoriesPage' }, { name: 'SubCategoriePage', params: category }])
})

test.each([
  ['has opened another page', () => void push('CartPage'), 'CartPage'],
  ['has given up the search', (controller: SearchController) => controller.closeSearch(), 'SearchPage'],
])('a customer who %s is not led away', async (_, leave, page) => {
  const controller = open()
  const searching = search('jardim e limpeza', controller)
  leave(controller)
  await searching
  expect(stack.top).toMatchObject({ name: page })
})

test('a redirect that leads back to itself ends without products', async () => {
  expect(await search('volta e meia')).toMatchObject({ products: [], failure: undefined, isLoading: false })
})

const category = (categoryId: number, slug: string, title = slug) => ({
  page: 'SubCategoriePage',
  params: { categoryId, slug, title },
})

test.each([
  ['https://www.torvale.sandbox/categorias/7/solda', category(7, 'solda')],
  ['https://www.torvale.sandbox/categorias/110/abrasivos-e-lixas?x=1', category(110, 'abrasivos-e-lixas', 'abrasivos e lixas')],
  ['/setor/12/28/betoneiras', category(12, 'betoneiras')],
  ['/categorias/promo/solda', undefined],
  ['/busca?origem=x&q=serra%20m%C3%A1rmore%20%26%20cia', { mode: 'text', text: 'serra mármore & cia' }],
  ['/hotsite/dia%20dos%20pais', { mode: 'hotSite', text: 'dia dos pais' }],
  ['/ppl/abc123/', { page: 'ProductDetailPage', params: { productId: 0, pplCode: 'abc123' } }],
  ['/marca/x', { mode: 'brand', text: 'typed' }],
])('the link %s', (link, expected) => {
  expect(readRedirect(link, { mode: 'text', text: 'typed' })).toEqual(expected)
})

test.each(['trena & 5m', 'trena # 5m', 'trena % 5m', 'trena "5m"', "trena '5m'", 'trena + 5m', 'trena 🔨 5m'])(
  '%s is searched as it stands',
  async text => {
    const found = names(await search(text))
    expect(found).not.toHaveLength(0)
    for (const name of found) expect(name).toMatch(/^Trena .*\b5m\b/)
  },
)

test('only the newest of overlapping searches counts', async () => {
  const release = sandbox.hold('terms=trena')
  const controller = open()
  controller.callShowResults('trena')
  await search('martelo', controller)
  await release()
  expect(controller).toMatchObject({ text: 'martelo', isLoading: false })
  for (const name of names(controller)) expect(name).toMatch(/^Martel/)
})

test('suggestions are asked for with every key, and older ones come too late', async () => {
  const asked = vi.spyOn(sandbox, 'fetch')
  const release = sandbox.hold('prefix=tre')
  const controller = open()
  const older = controller.changeText('tre')
  await controller.changeText('m')
  await controller.changeText('mart')
  expect(controller.suggestions).toContain('martelo unha')
  await release()
  await older
  expect(controller.suggestions).toContain('martelo unha')

  await controller.changeText('')
  expect(controller.suggestions).toEqual([])
  const prefixes = asked.mock.calls.flatMap(([{ url }]) => new URL(url).searchParams.get('prefix') ?? [])
  expect(prefixes).toEqual(['tre', 'm', 'mart'])
})

test.each([
  ['the network', () => sandbox.drop(''), 'offline'],
  ['their service', () => sandbox.answer('/popular', 500), 'failing'],
])('popular searches that %s kept back come with the first suggestions', async (_, fail, reason) => {
  fail()
  const controller = open()
  await vi.waitFor(() => expect(controller.popularFailure?.reason).toBe(reason))
  sandbox.heal()
  await controller.changeText('zzz')
  await vi.waitFor(() => expect(controller.popularSearches).toHaveLength(10))
  expect(controller.popularFailure).toBeUndefined()
})

test.each([
  ['trena', 'trena', 20],
  ['furadera', 'furadeira de impacto', 20],
  ['volta e meia', 'volta e meia', 0],
  ['jardim e limpeza', 'jardim e limpeza', 0],
])('the recommendations hear of a search for "%s"', async (text, query, count) => {
  receivedRecords.length = 0
  await search(text)
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(1))
  expect(receivedRecords[0]?.record).toMatchObject({ event: 'search', query, items: { length: count } })
})

test.each([
  ['waits a moment', 60, true],
  ['doesn’t wait for long', 3000, false],
])('a brand’s list %s for its banner, which would push it down', async (_, delay, isBannerThere) => {
  sandbox.delay('/colecao/', delay)
  const controller = open({ brand: 'KVO' })
  await vi.waitFor(() => expect(controller.products?.length).toBeGreaterThan(0))
  expect(controller.bannerUrl !== undefined).toBe(isBannerThere)
})

test('the next page continues the list that is shown, whatever the page was opened for', async () => {
  const controller = open({ brand: 'KVO' })
  await search('quarvo', controller)
  await controller.loadMore()
  expect(controller.products!.length).toBeGreaterThan(20)
  expect(brandsOf(controller)).toEqual(['Quarvo'])

  await search('esmerilhadeira angular', controller)
  await controller.loadMore()
  expect(controller.products!.length).toBeGreaterThan(20)
  for (const name of names(controller)) expect(name).toMatch(/^Esmerilhadeira Angular/)
})

test('a next page that failed is asked for again', async () => {
  const controller = await search('furadeira')
  sandbox.drop('')
  const notice = vi.spyOn(OurSnackbar, 'snackBarOf')
  await controller.loadMore()
  expect(controller).toMatchObject({ page: 1, hasFailedMore: true, loadingMore: false })
  expect(notice).toHaveBeenCalledWith(true, 'Sem internet, por favor verifique!')
  sandbox.heal()
  await controller.loadMore()
  expect(controller).toMatchObject({ page: 2, hasFailedMore: false })
  expect(new Set(controller.products!.map(({ code }) => code)).size).toBe(40)
})

test.each(['sem conexão', 'erro 500', 'resposta quebrada'])(
  '"%s": a failed search says so, and another try helps',
  async text => {
    const controller = await search(text)
    expect(controller.failure).toBeDefined()
    controller.query = { mode: 'text', text: 'trena' }
    await controller.load()
    expect(controller).toMatchObject({ failure: undefined, isLoading: false })
    expect(controller.products).toHaveLength(20)
  },
)

test('choices add up, narrow the list and can be taken back', async () => {
  const controller = await search('furadeira')
  const tap = async (group: FacetGroup, label: string) => {
    controller.changeFilter({ group, facet: controller.filterResults[group].find(facet => facet.label === label)! })
    await settled(controller)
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
  await settled(controller)
  const prices = controller.products!.map(({ billetPrice }) => billetPrice)
  expect(prices).toEqual(prices.toSorted((one, other) => one - other))
  expect(controller.filterSelected).toMatchObject({ deliveryExpress: [], priceRanges: [{ label: 'R$ 250 - R$ 500' }] })

  await search('trena', controller)
  expect(controller).toMatchObject({ filterApplied: false, filterSelected: { sortBy: 'relevance', brands: [] } })
})

test('from a text that was begun over results the way back leads to them, from results out of the page', async () => {
  const controller = await search('trena')
  controller.showSuggestions()
  controller.changeText('mart')
  expect(controller.returnToResults()).toBe(true)
  expect(controller).toMatchObject({ text: 'trena', showResults: true })
  expect(controller.returnToResults()).toBe(false)

  controller.closeSearch()
  expect(controller).toMatchObject({ text: '', showResults: false })
  expect(controller.returnToResults()).toBe(false)
})
