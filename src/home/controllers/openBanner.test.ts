/*
 * Checks which page a banner's link leads to and what a tap on it does. The first group compares
 * the complete result of `goToAdmin`, while the second goes through `openBanner` and reads the
 * navigation stack, the calls of `window.open` and the received analytics records. The last table
 * checks `openStoreBanner` by the stack and `window.open` alone. Flags, stack, records and the spy
 * outlive a single test, so they are reset before each use.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { GenericConfigModel } from '#/appConfig/GenericConfigModel'
import { scope } from '#/appConfig/scope'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { stack } from '#/routes/stack'
import { receivedRecords } from '#sandbox/analytics/records'
import { goToAdmin } from './goToAdmin'
import { type BannerPlace, openBanner } from './openBanner'
import { openStoreBanner } from './openStoreBanner'

const site = 'https://www.torvale.sandbox'
const searchSite = 'https://busca.torvale.sandbox'
/**
 * The title matters for category links: `goToAdmin` must pass "Solda" on to those pages, but not
 * to a product page.
 */
const banner = (link: string) => ({ title: 'Solda', image: '', link })

/**
 * Replaces the whole configuration instead of adding to it, so a test must name all its flags in
 * one call.
 */
const turnOn = (...names: string[]) => {
  Data.genericConfig = GenericConfigModel.fromJson(Object.fromEntries(names.map(name => [name, true])))
}
beforeEach(() => turnOn())

describe('the page for the link of a banner', () => {
  // In "100%+lã", the plus becomes a space first, and the lone "%" is no valid escape, so the term
  // must survive as "100% lã" instead of throwing.
  test.each([
    ['', undefined],
    ['#', undefined],
    [`${site}/hotsite/frete-gratis`, ['SearchPage', { hotSite: 'frete-gratis' }]],
    [`${searchSite}/hotsite/marcenaria`, ['SearchPage', { hotSite: 'marcenaria' }]],
    [`${site}/hotsite/frete-gratis/?utm_source=home#topo`, ['SearchPage', { hotSite: 'frete-gratis' }]],
    [`${site}/hotsite/produto/7`, ['SearchPage', { hotSite: 'produto/7' }]],
    ['https://other.example/hotsite/x', ['SearchPage', { hotSite: '' }]],
    [`${searchSite}/busca?q=serra%20circular`, ['SearchPage', { brand: 'serra circular' }]],
    [`${searchSite}/busca?q=100%+lã`, ['SearchPage', { brand: '100% lã' }]],
    [`${searchSite}/busca?q=serra+circular&utm_source=home`, ['SearchPage', { brand: 'serra circular' }]],
    [`${searchSite}/busca?origem=home&q=serra`, ['SearchPage', { brand: 'serra' }]],
    [`${site}/produto/1001/furadeira/mais`, ['ProductDetailPage', { productId: 1001 }]],
    [`${site}/produto/1001?utm_source=home`, ['ProductDetailPage', { productId: 1001 }]],
    [`${site}/produto/furadeira`, undefined],
    ['https://other.example/produto/1001', undefined],
    [
      `${site}/subcategorias/5/28/inversoras`,
      ['SubCategorieProductsPage', { categoryId: 5, subCategoryId: 28, title: 'Solda', slug: 'inversoras' }],
    ],
    [`${site}/categorias/5/solda`, ['SubCategoriePage', { categoryId: 5, title: 'Solda', slug: 'solda' }]],
    [
      `${site}/setor/5/28/9/mig`,
      ['SectorProductsPage', { categoryId: 5, subCategoryId: 28, sectorId: 9, title: 'Solda', slug: 'mig' }],
    ],
    [`${site}/setor/5/28`, undefined],
    [`${site}/especial/dia-dos-pais`, ['SearchPage', { hotSite: 'super-ofertas' }]],
    [`${site}/outlet`, undefined],
    [`${site}/torvale-premiada`, ['HotsitePrizeDraw', {}]],
    [`${site}/nossas-lojas`, undefined],
  ])('%s', (link, page) => {
    expect(goToAdmin(banner(link))).toEqual(page)
  })

  test('the outlet has a page of its own only while the prize draw takes its tab', () => {
    turnOn('habilitaOutlet')
    expect(goToAdmin(banner(`${site}/outlet`))).toBeUndefined()
    turnOn('habilitaOutlet', 'habilitaSorteio')
    expect(goToAdmin(banner(`${site}/outlet`))).toEqual(['OutletPage', { isTab: false }])
  })
})

describe('a tap on a banner', () => {
  const openOutside = vi.spyOn(window, 'open').mockReturnValue(null)

  async function tap(link: string, place: BannerPlace) {
    // Empties the array in place, because an imported binding can't be reassigned.
    receivedRecords.length = 0
    openOutside.mockClear()
    stack.entries = []
    scope.navigatorState = new NavigatorStateKVO()
    openBanner(banner(link), place)
    MixpanelManager.flush()
    // Records arrive some time after the flush. Even a link that opens nothing sends one, so this
    // wait ends for "#" too, and a missing record fails the test here.
    await vi.waitFor(() => expect(receivedRecords.length).toBeGreaterThan(0))
    // Event names are sorted so that their order of arrival doesn't matter. `page` and `outside`
    // are undefined if nothing was opened there.
    return {
      records: receivedRecords.map(({ record }) => record.event).toSorted(),
      page: stack.top?.name,
      outside: openOutside.mock.calls[0]?.[0],
      click: receivedRecords.find(({ record }) => record.event === 'home_banner_click')?.record.properties,
    }
  }

  test('is tracked, even if it opens nothing', async () => {
    expect(await tap('#', 'segments')).toMatchObject({
      records: ['home_banner_click'],
      page: undefined,
      click: { Banner: 'Compre por segmento', Link: '#', Posição: 3, Target: '_self' },
    })
  })

  // The place decides about a foreign link: under "side" it opens outside the app, under
  // "categories" it opens nothing.
  test.each<[string, BannerPlace, string | undefined, string | undefined]>([
    [`${site}/produto/1001`, 'categories', 'ProductDetailPage', undefined],
    ['https://other.example/x', 'side', undefined, 'https://other.example/x'],
    ['https://other.example/x', 'categories', undefined, undefined],
    [`${site}/outlet`, 'thematic', undefined, undefined],
  ])('with the link %s, placed under "%s", opens the right page', async (link, place, page, outside) => {
    expect(await tap(link, place)).toMatchObject({ page, outside })
  })

  // With this flag alone, `goToAdmin` returns undefined, so the page can only come from the tab
  // that `openBanner` opens.
  test('of the outlet opens its tab, if the menu has one', async () => {
    turnOn('habilitaOutlet')
    expect((await tap(`${site}/outlet`, 'side')).page).toBe('OutletPage')
  })
})

test.each([
  [`${site}/monte-seu-negocio`, 'BusinessPage'],
  [`${site}/seja-afiliado`, 'AffiliateHotSitePage'],
  [`${site}/nossas-lojas`, 'StoresPage'],
  [`${site}/categorias/5/solda`, 'SubCategoriePage'],
  [`${site}/categorias/solda`, undefined],
  [`${site}/carne-e-financiamento`, undefined],
])('a round button with the link %s opens %s', (link, page) => {
  const openOutside = vi.spyOn(window, 'open').mockReturnValue(null)
  openOutside.mockClear()
  // Without this, a row that expects no page would find the one that an earlier row opened.
  stack.entries = []
  openStoreBanner(banner(link))
  expect(stack.top?.name).toBe(page)
  // A link without a page, such as "/categorias/solda", which lacks the number, must go to
  // `window.open` exactly once.
  expect(openOutside).toHaveBeenCalledTimes(page ? 0 : 1)
})
