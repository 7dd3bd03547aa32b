import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { GenericConfigModel } from '#/appConfig/GenericConfigModel'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { lastProductView } from '#/products/controllers/productViews'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { ProductController } from './ProductController'

const ana = 1001
const marcos = 1002
const recommendations = 'POST https://product.sandbox/recomendacoes'

let home: ProductController

beforeEach(() => {
  Data.genericConfig = GenericConfigModel.fromJson({ utilizarVitrineChaordicHome: true })
  scope.userController = new UserController()
  home = new ProductController()
  home.setLowerHomeLoaded()
})

/** Asks for them while that customer, or a guest, is there. */
function shelvesOf(customer?: number) {
  scope.userController.user = customer ? UserModel.fromJson({ codCliente: customer }) : undefined
  return home.getShowCases()
}

const showcase = (feature: string, title: string, codes: number[], reference?: object) => ({
  feature,
  title,
  displays: [{ references: reference ? [reference] : [], recommendations: codes.map(codProduto => ({ codProduto })) }],
})
const recommend = (places: Record<string, unknown>) => sandbox.answer(recommendations, 200, { results: places })
const codes = (list: { products: { codProduto: number }[] }[]) =>
  list.map(shelf => shelf.products.map(product => product.codProduto))

describe('shelves', () => {
  test('a customer finds every shelf filled', async () => {
    await Promise.all([home.getAdminBanners(), shelvesOf(ana)])
    const empty = Object.entries(home).filter(([name, list]) => name.startsWith('list') && !list.length)
    expect(empty.map(([name]) => name)).toEqual([])
    expect(home.listYouBought[0]).toMatchObject({ codProduto: 1016, brandName: 'Armazenor' })
  })

  test('each showcase goes to its own list, the last of a kind counts, and odd ones hide no other', async () => {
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
    await shelvesOf(ana)
    expect(codes(home.listOffersOfTheDay)).toEqual([[6]])
    expect(home.listOffersOfTheWeek.map(offer => offer.codProduto)).toEqual([3, 4])
    expect(codes(home.listFromPrice)).toEqual([[7]])
    expect(codes(home.listNew4You)).toEqual([[9]])
    expect(codes(home.listYouVisited)).toEqual([[5]])
    expect(home.listYouVisited[0]).toMatchObject({ codProduto: 0, installmentPaymentQuantity: 1 })
    expect(codes(home.listHighlightOfTheDay)).toEqual([[]])
    expect(home.listMostPopular).toEqual([])
  })

  test.each([
    ['is refused', () => sandbox.answer('/produto/maisvendidos', 500)],
    ['has no products', () => sandbox.answer('/produto/maisvendidos', 200, {})],
    ['gets no answer', () => sandbox.drop('/produto/maisvendidos')],
  ])('when one store shelf %s the others are there', async (_, fail) => {
    Data.genericConfig = GenericConfigModel.fromJson({})
    fail()
    await shelvesOf()
    expect(home.listBestSellers).toEqual([])
    expect(home.listOffersOfTheDay[0]!.products.length).toBeGreaterThan(0)
    expect(home.listNew4You[0]!.title).toBe('Acabou de chegar')
  })

  test.each([
    ['refused', () => sandbox.answer(recommendations, 500)],
    ['lost', () => sandbox.drop(recommendations)],
  ])('when the recommendations are %s the store fills its own shelves', async (_, fail) => {
    fail()
    await shelvesOf(ana)
    expect([home.listOffersOfTheDay, home.listBestSellers, home.listNew4You].map(list => list.length)).toEqual([1, 1, 1])
  })

  test('recommendations that are late join the shelves that the store has filled meanwhile', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const release = sandbox.hold(recommendations)
    const load = shelvesOf(ana)
    await vi.advanceTimersByTimeAsync(1200)
    vi.useRealTimers()
    await load
    const { listOffersOfTheDay, listBestSellers } = home
    expect(codes(listOffersOfTheDay)[0]!.length).toBeGreaterThan(0)
    expect(home).toMatchObject({ areRecommendationsLate: true, listOffersOfTheWeek: [] })
    await release()
    expect(home.listOffersOfTheWeek).not.toEqual([])
    expect(home.listOffersOfTheDay).toBe(listOffersOfTheDay)
    expect(home.listBestSellers).toBe(listBestSellers)
  })

  test('a refresh swaps the lists, keeps them meanwhile, and drops a showcase that has ended', async () => {
    recommend({ top: [showcase('Push', 'Destaque do Dia', [1]), showcase('Push', 'Ofertas do Dia', [2])] })
    await shelvesOf(ana)
    recommend({ top: [showcase('Push', 'Ofertas do Dia', [3])] })
    await shelvesOf(ana)
    expect(codes(home.listOffersOfTheDay)).toEqual([[2]])

    home.resetHome()
    const refresh = shelvesOf(ana)
    expect(codes(home.listHighlightOfTheDay)).toEqual([[1]])
    await refresh
    expect(codes(home.listOffersOfTheDay)).toEqual([[3]])
    expect(home.listHighlightOfTheDay).toEqual([])
  })

  test.each([
    ['below the shelves that the store has shown', () => {}, true],
    ['on top where the store has shown none', () => sandbox.drop('GET https://product.sandbox'), false],
  ])('switches that come after the first load bring recommendations, %s', async (_, befall, areRecommendationsLate) => {
    const { genericConfig } = Data
    Data.genericConfig = GenericConfigModel.fromJson({})
    befall()
    await shelvesOf()
    expect(home.listOffersOfTheWeek).toEqual([])
    Data.genericConfig = genericConfig
    await shelvesOf()
    expect(home.listOffersOfTheWeek.length).toBeGreaterThan(0)
    expect(home).toMatchObject({ areRecommendationsLate })
  })

  test('without connection a refresh keeps what is shown, and the next one asks again', async () => {
    await shelvesOf(ana)
    const { listOffersOfTheDay, listNew4You } = home
    sandbox.drop('product.sandbox')
    home.resetHome()
    await shelvesOf(ana)
    expect(home).toMatchObject({ listOffersOfTheDay, listNew4You, showCasesLoaded: false })
  })

  test('a load that brings nothing but refusals is no load', async () => {
    sandbox.answer('product.sandbox', 503)
    await shelvesOf(ana)
    expect(home.showCasesLoaded).toBe(false)
  })
})

describe('customers', () => {
  test('the next customer never sees what the former one bought', async () => {
    await shelvesOf(ana)
    const release = sandbox.hold(recommendations)
    const load = shelvesOf(marcos)
    expect([home.listYouVisited, home.listYouBought, home.listAlmostBought]).toEqual([[], [], []])
    await release()
    await load
    expect(home.listYouBought[0]!.codProduto).toBe(1018)
  })

  test('an answer that comes after the customer left is dropped', async () => {
    const release = sandbox.hold(recommendations)
    const late = shelvesOf(ana)
    await shelvesOf()
    await release()
    await late
    expect(home.listYouBought).toEqual([])
  })

  test('a look at a product renews the personal shelves of whoever looked, while they are signed in', async () => {
    const user = UserModel.fromJson({ codCliente: ana })
    scope.userController = { user } as UserController
    home.listenToProductViews()
    lastProductView.value = { user, productId: 1015, price: 49.9 }
    await vi.waitFor(() => expect(home.listYouVisited[0]?.codProduto).toBe(1015))
    scope.userController.user = undefined
    await home.clickViewProductDetail(user, 1009, 9.9)
    expect(home.listYouVisited[0]!.codProduto).toBe(1015)
  })
})

describe('banners', () => {
  test('the home shows the first hot site that is open, and keeps it when the store has no answer; the next run keeps its place', async () => {
    const isExpectedNext = () => new ProductController().expectedEvents.has('hotSite')
    await home.loadHotSite()
    expect(home.hotSite?.id).toBe('ofertas-exclusivas')
    sandbox.drop('hotsite_ppl')
    await home.loadHotSite()
    expect(home.hotSite?.id).toBe('ofertas-exclusivas')
    expect(isExpectedNext()).toBe(true)
    sandbox.heal()
    sandbox.answer('hotsite_ppl', 200, [
      { id: 'ontem', fields: { horaInicio: '2020-01-01T00:00:00', horaFinal: '2020-01-02T00:00:00' } },
    ])
    await home.loadHotSite()
    expect(home.hotSite).toBeUndefined()
    expect(isExpectedNext()).toBe(false)
  })

  test('a live sale that begins before the eyes of the customer stands further down, and has its room above in the next run', async () => {
    localStorage.clear()
    home.isFirstShelfSeen = true
    await home.loadLive()
    expect([...home.lateEvents]).toEqual(['live'])
    const next = new ProductController()
    expect([...next.expectedEvents]).toEqual(['live'])
    next.isFirstShelfSeen = true
    await next.loadLive()
    expect([...next.lateEvents]).toEqual([])
  })

  test('a failed answer changes nothing and is asked for again; groups replace those before', async () => {
    sandbox.answer('/banners/home', 500)
    await home.getAdminBanners()
    expect(home.bannersLoaded).toBe(false)
    sandbox.heal()
    await home.getAdminBanners()
    const { length } = home.listThematicBanners
    expect(length).toBeGreaterThan(1)

    home.resetHome()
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
    expect(home.listCategories.length).toBeGreaterThan(1)
  })
})
