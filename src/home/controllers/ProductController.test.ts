/*
 * Tests how the home's controller fills its lists from two sources, the recommendations and the
 * store's own shelves, and what it keeps if either is late, broken or meant for another customer.
 * The helpers build answers and reduce shelves to product codes, so that an expectation shows at a
 * glance which shelf went where. A test often loads twice with the same controller, because the
 * rules differ between a first load, a repeated one and one after `resetHome`.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { GenericConfigModel } from '#/appConfig/GenericConfigModel'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import { lastProductView } from '#/products/controllers/productViews'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { ProductController } from './ProductController'

const ana = 1001
const marcos = 1002
/**
 * Includes the method, so a test can break this request alone while the store's own shelves, which
 * are fetched with GET, still arrive.
 */
const recommendations = 'POST https://product.sandbox/recomendacoes'

let home: ProductController

// The configuration is set anew each time because some tests replace it. Recommendations are on
// unless a test turns them off.
beforeEach(() => {
  Data.genericConfig = GenericConfigModel.fromJson({ utilizarVitrineChaordicHome: true })
  scope.userController = new UserController()
  home = new ProductController()
  home.setLowerHomeLoaded()
})

/** Signs a customer in, or makes them a guest, and loads the shelves. */
function loadShelvesFor(customer?: number) {
  // The customer is set before the request, since the shelves are loaded for whoever is signed in
  // at that moment.
  scope.userController.user = customer ? UserModel.fromJson({ codCliente: customer }) : undefined
  return home.getShowCases()
}

/**
 * Builds one shelf as the service sends it. For example, the codes `[1, 2]` become two
 * recommendations in a single display; without `reference`, the list of references is empty.
 */
const showcase = (feature: string, title: string, codes: number[], reference?: object) => ({
  feature,
  title,
  displays: [{ references: reference ? [reference] : [], recommendations: codes.map(codProduto => ({ codProduto })) }],
})
const recommend = (shelvesByPosition: Record<string, unknown>) =>
  sandbox.answer(recommendations, 200, { results: shelvesByPosition })
/**
 * Keeps the shelves apart: `[[6]]` is one shelf with product 6, `[[]]` is a shelf without
 * products, and `[]` means that there is no shelf at all.
 */
const getCodes = (list: { products: { codProduto: number }[] }[]) =>
  list.map(shelf => shelf.products.map(product => product.codProduto))

describe('shelves', () => {
  test('a customer sees all shelves and banners of the home', async () => {
    await Promise.all([home.getAdminBanners(), loadShelvesFor(ana)])
    // Goes through all fields whose name starts with `list`, so a list added later is covered
    // without a change here. The sandbox must then have content for it.
    const emptyLists = Object.entries(home).filter(([name, list]) => name.startsWith('list') && !list.length)
    expect(emptyLists.map(([name]) => name)).toEqual([])
    expect(home.listYouBought[0]).toMatchObject({ codProduto: 1016, brandName: 'Armazenor' })
  })

  test('each recommended shelf goes to its list; the last one for a list counts; malformed ones are ignored', async () => {
    recommend({
      top: [
        null,
        { feature: 'Push', title: 'Destaque do Dia', displays: 'none' },
        { feature: 'MostPopular', title: null, displays: [{ recommendations: [{ codProduto: 1 }] }] },
        showcase('Push', 'Ofertas do Dia', [1, 2]),
        showcase('Push', 'Ofertas da Semana', [3, 4]),
        showcase('ViewPersonalized', '', [5]),
      ],
      middle: 'none',
      bottom: [
        showcase('Push', 'Ofertas do Dia', [6]),
        showcase('Push', 'Tudo A partir de R$ 9', [7]),
        showcase('Push', 'ofertas do dia', [8]),
        showcase('New4You', 'Novidades', [9, 9, 0]),
        showcase('MostPopular', 'Mais vendidos da semana', [10]),
      ],
    })
    await loadShelvesFor(ana)
    // Product 6 comes from the later of two shelves with this exact title. The one with product 8
    // comes later still, but its title is in lower case and doesn't match.
    expect(getCodes(home.listOffersOfTheDay)).toEqual([[6]])
    expect(home.listOffersOfTheWeek.map(offer => offer.codProduto)).toEqual([3, 4])
    expect(getCodes(home.listFromPrice)).toEqual([[7]])
    // Of the codes 9, 9 and 0, the repeated one and the zero are dropped.
    expect(getCodes(home.listNew4You)).toEqual([[9]])
    expect(getCodes(home.listYouVisited)).toEqual([[5]])
    // Without a reference product the code is 0, which `PersonalShelf` takes as a sign to show
    // only the similar products. The number of instalments falls back to 1.
    expect(home.listYouVisited[0]).toMatchObject({ codProduto: 0, installmentPaymentQuantity: 1 })
    // Its `displays` is a string instead of a list, so the shelf exists but has no products.
    expect(getCodes(home.listHighlightOfTheDay)).toEqual([[]])
    // Neither the shelf without a title nor the one titled "Mais vendidos da semana" belongs in
    // this list, although both have the feature `MostPopular`.
    expect(home.listMostPopular).toEqual([])
  })

  test.each([
    ['fails', () => sandbox.answer('/produto/maisvendidos', 500)],
    ['has no products', () => sandbox.answer('/produto/maisvendidos', 200, {})],
    ['gets no answer', () => sandbox.drop('/produto/maisvendidos')],
  ])('if one shelf of the store %s, the others are still shown', async (_, fail) => {
    // Turns the recommendations off, so that the store's own requests are the only source of
    // shelves.
    Data.genericConfig = GenericConfigModel.fromJson({})
    fail()
    await loadShelvesFor()
    expect(home.listBestSellers).toEqual([])
    expect(home.listOffersOfTheDay[0]!.products.length).toBeGreaterThan(0)
    expect(home.listNew4You[0]!.title).toBe('Acabou de chegar')
  })

  test.each([
    ['fail', () => sandbox.answer(recommendations, 500)],
    ['get no answer', () => sandbox.drop(recommendations)],
  ])('if the recommendations %s, the store fills its own shelves', async (_, fail) => {
    fail()
    await loadShelvesFor(ana)
    // One shelf in each list shows that the store's requests have stepped in for the
    // recommendations.
    expect([home.listOffersOfTheDay, home.listBestSellers, home.listNew4You].map(list => list.length)).toEqual([1, 1, 1])
  })

  test('late recommendations are added, but don’t replace the shelves that the store has filled meanwhile', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const release = sandbox.hold(recommendations)
    const load = loadShelvesFor(ana)
    // The recommendations are still held after these 1200 ms, so the load can only finish if it
    // has stopped waiting for them by then.
    await vi.advanceTimersByTimeAsync(1200)
    vi.useRealTimers()
    await load
    const { listOffersOfTheDay, listBestSellers } = home
    expect(getCodes(listOffersOfTheDay)[0]!.length).toBeGreaterThan(0)
    // The flag is set before the offers exist, so that they get a place further down and don't
    // push away what the customer already sees.
    expect(home).toMatchObject({ areOffersOfTheWeekLate: true, listOffersOfTheWeek: [] })
    await release()
    expect(home.listOffersOfTheWeek).not.toEqual([])
    // `toBe` compares identity: even an equal copy of the list would fail here.
    expect(home.listOffersOfTheDay).toBe(listOffersOfTheDay)
    expect(home.listBestSellers).toBe(listBestSellers)
  })

  test('a refresh keeps the old shelves until the new ones arrive, then removes those that have ended', async () => {
    recommend({ top: [showcase('Push', 'Destaque do Dia', [1]), showcase('Push', 'Ofertas do Dia', [2])] })
    await loadShelvesFor(ana)
    recommend({ top: [showcase('Push', 'Ofertas do Dia', [3])] })
    await loadShelvesFor(ana)
    // Without `resetHome` the second load changes nothing, so the shelf still has product 2 and
    // not 3.
    expect(getCodes(home.listOffersOfTheDay)).toEqual([[2]])

    home.resetHome()
    const refresh = loadShelvesFor(ana)
    // Checked before the answer arrives: the old shelf has to remain visible meanwhile.
    expect(getCodes(home.listHighlightOfTheDay)).toEqual([[1]])
    await refresh
    expect(getCodes(home.listOffersOfTheDay)).toEqual([[3]])
    // The new answer no longer has this shelf, so a refresh must empty the list and not just
    // overwrite those it receives.
    expect(home.listHighlightOfTheDay).toEqual([])
  })

  test.each([
    ['below the store’s own shelves', () => {}, true],
    ['at the top if the store has no shelves', () => sandbox.drop('GET https://product.sandbox'), false],
  ])('if the switch for recommendations arrives late, they appear %s', async (_, prepare, areOffersOfTheWeekLate) => {
    // Keeps the configuration with the switch on, to put it back between the two loads as if it
    // had arrived late.
    const { genericConfig } = Data
    Data.genericConfig = GenericConfigModel.fromJson({})
    prepare()
    await loadShelvesFor()
    expect(home.listOffersOfTheWeek).toEqual([])
    Data.genericConfig = genericConfig
    await loadShelvesFor()
    expect(home.listOffersOfTheWeek.length).toBeGreaterThan(0)
    expect(home).toMatchObject({ areOffersOfTheWeekLate })
  })

  test('a refresh without network keeps the old shelves, and the next load requests them again', async () => {
    await loadShelvesFor(ana)
    const { listOffersOfTheDay, listNew4You } = home
    sandbox.drop('product.sandbox')
    home.resetHome()
    await loadShelvesFor(ana)
    // `showCasesLoaded` is what makes the next load send the requests again; the lists alone can't
    // tell, since they are still filled.
    expect(home).toMatchObject({ listOffersOfTheDay, listNew4You, showCasesLoaded: false })
  })

  test('if all requests fail, the shelves don’t count as loaded', async () => {
    sandbox.answer('product.sandbox', 503)
    await loadShelvesFor(ana)
    expect(home.showCasesLoaded).toBe(false)
  })
})

describe('customers', () => {
  test('a customer never sees what the one before has bought', async () => {
    await loadShelvesFor(ana)
    const release = sandbox.hold(recommendations)
    const load = loadShelvesFor(marcos)
    // There is no `await` before this check, because the lists must be emptied in the same step in
    // which the load for another customer starts.
    expect([home.listYouVisited, home.listYouBought, home.listAlmostBought]).toEqual([[], [], []])
    await release()
    await load
    expect(home.listYouBought[0]!.codProduto).toBe(1018)
  })

  test('personal shelves that arrive after the customer has signed out are ignored', async () => {
    const release = sandbox.hold(recommendations)
    const slowLoad = loadShelvesFor(ana)
    // The guest's load overtakes the held one, whose answer then belongs to a customer who is no
    // longer signed in.
    await loadShelvesFor()
    await release()
    await slowLoad
    expect(home.listYouBought).toEqual([])
  })

  test('after a customer has viewed a product, their personal shelves are loaded again if they are still signed in', async () => {
    const user = UserModel.fromJson({ codCliente: ana })
    // A stub with nothing but `user`, which is all that this path reads from the controller.
    scope.userController = { user } as UserController
    home.startReportingProductViews()
    lastProductView.value = { user, productId: 1015, price: 49.9 }
    await vi.waitFor(() => expect(home.listYouVisited[0]?.codProduto).toBe(1015))
    scope.userController.user = undefined
    // Called directly and not through `lastProductView`, so that the test can wait for its end.
    // Product 1015 staying first proves that the view of 1009 reloaded nothing after the sign-out.
    await home.clickViewProductDetail(user, 1009, 9.9)
    expect(home.listYouVisited[0]!.codProduto).toBe(1015)
  })
})

describe('banners', () => {
  test('the home shows the open hot site, keeps it if the service fails, and reserves its place in the next run', async () => {
    // A new controller stands for the next run of the app, so the expectation has to be stored
    // outside the instance.
    const isExpectedNext = () => new ProductController().expectedBanners.has('hotSite')
    await home.loadHotSite()
    expect(home.hotSite?.id).toBe('ofertas-exclusivas')
    sandbox.drop('hotsite_ppl')
    await home.loadHotSite()
    expect(home.hotSite?.id).toBe('ofertas-exclusivas')
    expect(isExpectedNext()).toBe(true)
    sandbox.heal()
    // Here the service answers, but its only hot site ended in 2020. Unlike a failure, this
    // removes the banner and its reserved place.
    sandbox.answer('hotsite_ppl', 200, [
      { id: 'ontem', fields: { horaInicio: '2020-01-01T00:00:00', horaFinal: '2020-01-02T00:00:00' } },
    ])
    await home.loadHotSite()
    expect(home.hotSite).toBeUndefined()
    expect(isExpectedNext()).toBe(false)
  })

  test('the banner of a live sale is late if the customer already sees the first shelf, but not in the next run', async () => {
    // Removes what earlier tests have stored, or the banner would already be expected and so not
    // count as late.
    localStorage.clear()
    home.isFirstShelfSeen = true
    await home.loadLiveSale()
    expect([...home.lateBanners]).toEqual(['live'])
    const next = new ProductController()
    expect([...next.expectedBanners]).toEqual(['live'])
    next.isFirstShelfSeen = true
    await next.loadLiveSale()
    // The first shelf is seen here too, but the place was reserved from the start, so the banner
    // moves nothing when it arrives.
    expect([...next.lateBanners]).toEqual([])
  })

  test('banners that were preloaded for the first start are requested again only by a refresh', async () => {
    const loadHotSite = vi.spyOn(home, 'loadHotSite')
    home.preloadHome()
    await home.getAdminBanners()
    // Gives a request that was started without being awaited the time to show up in the count.
    await wait(0)
    expect(loadHotSite).toHaveBeenCalledOnce()
    home.resetHome()
    await home.getAdminBanners()
    await vi.waitFor(() => expect(loadHotSite).toHaveBeenCalledTimes(2))
  })

  test('banners that failed are loaded again; new groups of banners replace the old ones', async () => {
    sandbox.answer('/banners/home', 500)
    await home.getAdminBanners()
    expect(home.bannersLoaded).toBe(false)
    sandbox.heal()
    // No `resetHome` is needed, because after a failure `bannersLoaded` is still false.
    await home.getAdminBanners()
    const { length } = home.listThematicBanners
    expect(length).toBeGreaterThan(1)

    home.resetHome()
    // Three cases in one answer: a known group with `null` instead of items, an unknown group, and
    // an item that lacks its image and link.
    sandbox.answer('/banners/home', 200, {
      results: [
        { typeBanner: 'segments', itens: null },
        { typeBanner: 'new-kind', itens: [{}] },
        { typeBanner: 'thematic', itens: [{ title: 'x' }] },
      ],
    })
    await home.getAdminBanners()
    expect(home.listSegments).toEqual([])
    expect(home.listThematicBanners).toEqual([{ title: 'x', image: '', link: '' }])
    // The answer doesn't mention this group, so its old banners stay; only groups that are sent
    // get replaced.
    expect(home.listCategories.length).toBeGreaterThan(1)
  })
})
