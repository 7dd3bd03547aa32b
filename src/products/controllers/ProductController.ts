import { Data } from '#/appConfig/Data'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { BannerModel } from '#/products/models/home/BannerModel'
import type { ProductShowCaseModel } from '#/products/models/home/ProductShowCaseModel'
import type { ShowCaseModel } from '#/products/models/home/ShowCaseModel'
import * as showcases from '#/products/repository/showcases'
import { personalShelves, recommendedShelves } from './home/recommendedShelves'

const bannerLists = {
  'side-banner': 'listSideBanners',
  thematic: 'listThematicBanners',
  'sales-banners': 'listSalesBanners',
  categories: 'listCategories',
  segments: 'listSegments',
  'find-in-store': 'listFindInStore',
  'brand-banners': 'listBrandBanners',
} as const

const storeShelves = [
  ['listOffersOfTheDay', showcases.fetchOffersOfTheDay],
  ['listBestSellers', showcases.fetchBestSellersProducts],
  ['listNew4You', showcases.fetchNewForYouProducts],
] as const

export type HomeList = Extract<keyof ProductController, `list${string}`>
type HomeLists = Pick<ProductController, HomeList>

/** The home's shelves and banners. A list is replaced, never changed; that of a shelf holds the one shelf, or nothing. */
export class ProductController extends ChangeNotifier {
  isLoading = false
  bannersLoaded = false
  showCasesLoaded = false

  listSideBanners: BannerModel[] = []
  listThematicBanners: BannerModel[] = []
  listSalesBanners: BannerModel[] = []
  listCategories: BannerModel[] = []
  listSegments: BannerModel[] = []
  listFindInStore: BannerModel[] = []
  listBrandBanners: BannerModel[] = []

  listYouVisited: ProductShowCaseModel[] = []
  listYouBought: ProductShowCaseModel[] = []
  listAlmostBought: ProductShowCaseModel[] = []
  /** The products themselves. */
  listOffersOfTheWeek: ProductShowCaseModel[] = []

  listOffersOfTheDay: ShowCaseModel[] = []
  listBestSellers: ShowCaseModel[] = []
  listMostPopular: ShowCaseModel[] = []
  listFreeShippingFestival: ShowCaseModel[] = []
  listNew4You: ShowCaseModel[] = []
  listHighlightOfTheDay: ShowCaseModel[] = []
  listFromPrice: ShowCaseModel[] = []

  #customer: number | undefined
  /** The last load: who asks while it runs waits for it. */
  #showCases: Promise<void> | undefined
  /** What its answers depended on. */
  #showCasesKey = ''
  #newestBanners = newestOnly()
  #newestShowCases = newestOnly()

  /** Whose personal shelves these are; none for a guest. Nobody sees those of another. */
  get customer() {
    return this.#customer
  }

  set customer(customer: number | undefined) {
    if (customer === this.#customer) return
    this.#customer = customer
    this.show(personalShelves([]))
  }

  /** Nothing was there yet, or nothing could be had. */
  get isEmpty(): boolean {
    return Object.values(this).every(value => !Array.isArray(value) || !value.length)
  }

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }

  /** The next loads ask anew. What is shown stays until their answers are there. */
  resetHome() {
    this.bannersLoaded = false
    this.showCasesLoaded = false
    this.notifyListeners()
  }

  async getAdminBanners() {
    if (this.bannersLoaded) return
    const isNewest = this.#newestBanners()
    const groups = await showcases.fetchAdminBanners().catch(() => [])
    if (!isNewest()) return
    this.bannersLoaded = groups.length > 0
    const lists = groups.flatMap(({ typeBanner, banners }) => {
      const list = bannerLists[typeBanner as keyof typeof bannerLists]
      return list ? [[list, banners]] : []
    })
    this.show(Object.fromEntries(lists))
  }

  /**
   * Loads the shelves once; again after `resetHome`, when someone else may be recommended other products,
   * and when the store's switches came late or have changed.
   */
  getShowCases(customer?: number) {
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    const key = [habilitaEntregaZuno, utilizarVitrineChaordicHome, utilizarVitrineChaordicHome && customer].join()
    this.customer = customer
    if (!this.showCasesLoaded || key !== this.#showCasesKey) {
      this.#showCasesKey = key
      this.#showCases = this.#loadShowCases()
    }
    return this.#showCases
  }

  async #loadShowCases() {
    this.showCasesLoaded = true
    const isNewest = this.#newestShowCases()

    const recommended = await this.#recommended()
    if (!isNewest()) return
    const shelves = recommended && recommendedShelves(recommended)
    if (recommended) this.show({ ...personalShelves(recommended), ...shelves })

    // what nobody recommended the store fills by itself, each shelf as soon as its answer is there
    const answers = await Promise.all(
      storeShelves.map(async ([list, fetchShelf]) => {
        if (shelves?.[list]) return true
        const shelf = await fetchShelf().catch(() => undefined)
        if (shelf && isNewest()) this.show({ [list]: shelf })
        return !!shelf?.length
      }),
    )
    if (isNewest()) this.showCasesLoaded = !!recommended || answers.some(Boolean)
  }

  async #recommended() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    return showcases.fetchShowCasesChaordic(this.customer, Data.deviceToken).catch(() => undefined)
  }

  /** Puts new lists in the place of those shown. */
  show(lists: Partial<HomeLists>) {
    Object.assign(this, lists)
    this.notifyListeners()
  }

  /** Reports that a recommended product was tapped. */
  clickViewProductChaordic(trackingUrl: string | null) {
    if (trackingUrl) showcases.clickViewProductChaordic(trackingUrl)
  }

  /** Reports that a product was looked at; a customer's personal shelves follow. */
  async clickViewProductDetail(user: UserModel | undefined, productId: number, price: number) {
    const { clickViewProductDetail } = await import('./home/clickViewProductDetail')
    await clickViewProductDetail(this, user, productId, price)
  }
}
