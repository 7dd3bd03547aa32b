import { hasSavedConfigurations } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { isAndroid } from '#/core/settings'
import type { BannerModel } from '#/home/models/BannerModel'
import type { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { ShowCaseModel } from '#/home/models/ShowCaseModel'
import * as showcases from '#/home/repository/showcases'
import { fetchCurrentBroadcasts, type LiveModel } from '#/live/repository/broadcasts'
import { storage } from '#/platform/storage'
import { wait } from '#/platform/wait'
import { lastProductView } from '#/products/controllers/productViews'
import { fetchHotsitePPL, type HotSite } from '#/products/repository/hotSites'
import { toPersonalShelves, toRecommendedShelves } from './recommendedShelves'

const bannerLists = {
  'side-banner': 'listSideBanners',
  thematic: 'listThematicBanners',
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

/** Milliseconds that the store's own shelves wait for recommendations. */
const maxRecommendationsWait = 1200

export type HomeList = Extract<keyof ProductController, `list${string}`>
type HomeLists = Pick<ProductController, HomeList>

const events = ['hotSite', 'live'] as const
type HomeEvent = (typeof events)[number]
const getStorageKey = (event: HomeEvent) => `home-${event}`

/** The home's shelves and banners. A list is replaced, never changed; that of a shelf holds the one shelf, or nothing. */
export class ProductController extends ChangeNotifier {
  isLoading = false
  bannersLoaded = false
  /** Why the banners could not be had: likely the same for all else. */
  failure?: Failure
  showCasesLoaded = false
  /** The store's own shelves came first: for the rest of the run they stand above, so that nothing moves. */
  areRecommendationsLate = false
  /** The code that draws the store's own shelves has come. Until then the upper place is kept for recommendations. */
  isLowerHomeLoaded = false
  #areStoreShelvesFirst = false

  listSideBanners: BannerModel[] = []
  listThematicBanners: BannerModel[] = []
  listCategories: BannerModel[] = []
  listSegments: BannerModel[] = []
  listFindInStore: BannerModel[] = []
  listBrandBanners: BannerModel[] = []

  /** Of exclusive prices; none while none is open. */
  hotSite: HotSite | undefined
  /** The live sale that is on; none while none is. */
  live: LiveModel | undefined
  /** What the last run had and nobody has answered for yet: its place is kept, so that nothing moves. */
  expectedEvents = new Set(events.filter(event => storage.get(getStorageKey(event))))
  /** What came when the first shelf was already looked at: for the rest of the run it stands below that, so that nothing moves. */
  lateEvents = new Set<HomeEvent>()
  isFirstShelfSeen = false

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
  #showCasesPromise: Promise<void> | undefined
  /** What its answers depended on. */
  #showCasesKey = ''
  #preloadedRecommendations: ReturnType<typeof tryFetchRecommendations> | undefined
  #preloadedBanners: ReturnType<typeof showcases.fetchAdminBanners> | undefined
  #areEventsPreloaded = false
  #startBannersRequest = trackNewestRequest()
  #startShowCasesRequest = trackNewestRequest()

  /** Whose personal shelves these are; none for a guest. Nobody sees those of another. */
  get customer() {
    return this.#customer
  }

  set customer(customer: number | undefined) {
    if (customer === this.#customer) return
    this.#customer = customer
    this.setLists(toPersonalShelves([]))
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
    const banners = this.bannersLoaded ? undefined : this.#loadBanners()
    // the recommendations look up their phone first, and leave before
    if (!this.#areEventsPreloaded) setTimeout(() => this.#loadEvents())
    this.#areEventsPreloaded = false
    await banners
  }

  #loadEvents() {
    void this.loadHotSite()
    void this.loadLive()
  }

  async #loadBanners() {
    const isNewest = this.#startBannersRequest()
    const asked = this.#preloadedBanners ?? showcases.fetchAdminBanners()
    this.#preloadedBanners = undefined
    const { value: groups = [], failure } = await asked
    if (!isNewest()) return
    this.failure = failure
    this.bannersLoaded = groups.length > 0
    const lists = groups.flatMap(({ typeBanner, banners }) => {
      const list = bannerLists[typeBanner as keyof typeof bannerLists]
      return list ? [[list, banners]] : []
    })
    this.setLists(Object.fromEntries(lists))
  }

  /** Of several that are open the first. */
  async loadHotSite() {
    const { value: open } = await fetchHotsitePPL()
    if (open) this.hotSite = open[0]
    this.#setEventState('hotSite', open && !!this.hotSite?.banner)
  }

  async loadLive() {
    const { value: on } = await fetchCurrentBroadcasts()
    if (on) this.live = on[0]
    this.#setEventState('live', on && !!this.liveBanner)
  }

  get liveBanner() {
    const isForPhone = isAndroid ? this.live?.showAndroid : this.live?.showIOS
    return isForPhone ? this.live?.banner : undefined
  }

  /** `isOn` is unknown without an answer. */
  #setEventState(event: HomeEvent, isOn?: boolean) {
    if (isOn && this.isFirstShelfSeen && !storage.get(getStorageKey(event))) this.lateEvents.add(event)
    this.expectedEvents.delete(event)
    if (isOn !== undefined) storage.set(getStorageKey(event), isOn ? 'on' : '')
    this.notifyListeners()
  }

  /**
   * Loads the shelves once; again after `resetHome`, when someone else may be recommended other products,
   * and when the store's switches came late or have changed.
   */
  getShowCases() {
    const { code, hasLoadFailed } = scope.userController
    this.customer = hasLoadFailed ? undefined : code
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    const key = [habilitaEntregaZuno, utilizarVitrineChaordicHome, utilizarVitrineChaordicHome && this.customer].join()
    if (!this.showCasesLoaded || key !== this.#showCasesKey) {
      this.#showCasesKey = key
      this.#showCasesPromise = this.#loadShowCases()
    }
    return this.#showCasesPromise
  }

  async #loadShowCases() {
    this.showCasesLoaded = true
    const isNewest = this.#startShowCasesRequest()
    /** What came first for a shelf keeps it. */
    const filled: Partial<HomeLists> = {}

    const recommendations = this.#fetchRecommendations().then(recommended => {
      if (!recommended || !isNewest()) return
      this.showCasesLoaded = true
      Object.assign(filled, { ...toPersonalShelves(recommended), ...toRecommendedShelves(recommended), ...filled })
      this.setLists(filled)
    })
    const isInTime = await Promise.race([recommendations.then(() => true), wait(maxRecommendationsWait).then(() => false)])
    if (!isNewest()) return
    // the switch that asks for them may be late as well
    const mayCome = !isInTime || !(Data.genericConfig.utilizarVitrineChaordicHome || hasSavedConfigurations())

    // what nobody recommended the store fills by itself, each shelf as soon as its answer is there
    await Promise.all(
      storeShelves.map(async ([list, fetchShelf]) => {
        if (filled[list]) return
        const { value: shelf } = await fetchShelf()
        if (!shelf || filled[list] || !isNewest()) return
        if (shelf.length) {
          filled[list] = shelf
          this.#areStoreShelvesFirst ||= mayCome && !this.listOffersOfTheWeek.length
        }
        this.setLists({ [list]: shelf })
      }),
    )
    if (isNewest()) this.showCasesLoaded = Object.keys(filled).length > 0
  }

  async #fetchRecommendations() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    const { customer } = this
    const early = customer ? undefined : this.#preloadedRecommendations
    this.#preloadedRecommendations = undefined
    const recommended = (early && (await early)) ?? (await tryFetchRecommendations(customer))
    // asked for beside the customer's record: nothing is drawn before that is there
    if (customer && (await scope.userController.waitForCustomer())?.idClient !== customer) return
    return recommended
  }

  /** On the first start of all the switches that the home waits for are still on their way. */
  preloadHome() {
    this.#preloadedRecommendations = tryFetchRecommendations()
    this.#preloadedBanners = showcases.fetchAdminBanners()
    this.#loadEvents()
    this.#areEventsPreloaded = true
  }

  /** Puts new lists in the place of those shown. */
  setLists(lists: Partial<HomeLists>) {
    Object.assign(this, lists)
    if (this.#areStoreShelvesFirst && this.isLowerHomeLoaded && !this.listOffersOfTheWeek.length)
      this.areRecommendationsLate = true
    this.notifyListeners()
  }

  setLowerHomeLoaded() {
    this.isLowerHomeLoaded = true
    this.setLists({})
  }

  /** Reports that a recommended product was tapped. */
  clickViewProductChaordic(trackingUrl: string | null) {
    if (trackingUrl) showcases.clickViewProductChaordic(trackingUrl)
  }

  /** From now on, a look at a product is reported and refreshes the customer's personal shelves. Returns what ends this. */
  listenToProductViews() {
    return lastProductView.addListener(() => {
      const { user, productId, price } = lastProductView.value!
      this.clickViewProductDetail(user, productId, price).catch(() => undefined)
    })
  }

  /** Reports that a product was looked at, then loads the customer's personal shelves again. */
  async clickViewProductDetail(user: UserModel | undefined, productId: number, price: number) {
    const { clickViewProductDetail } = await import('./clickViewProductDetail')
    await clickViewProductDetail(this, user, productId, price)
  }
}

const tryFetchRecommendations = (customer?: number) => showcases.fetchShowCasesChaordic(customer).catch(() => undefined)
