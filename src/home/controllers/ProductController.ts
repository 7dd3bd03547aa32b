import { hasSavedConfigurations } from '#/appConfig/ConfigRepository'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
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
import { toGeneralShelves, toPersonalShelves } from './recommendedShelves'

const bannerLists = {
  'side-banner': 'listSideBanners',
  thematic: 'listThematicBanners',
  categories: 'listCategories',
  segments: 'listSegments',
  'find-in-store': 'listFindInStore',
  'brand-banners': 'listBrandBanners',
} as const

/** The store's own shelves: those that it can fill by itself if there are no recommendations for them. */
const storeShelves = [
  ['listOffersOfTheDay', showcases.fetchOffersOfTheDay],
  ['listBestSellers', showcases.fetchBestSellersProducts],
  ['listNew4You', showcases.fetchNewForYouProducts],
] as const

/** How long the store's own shelves wait for recommendations, in milliseconds. */
const maxRecommendationsWait = 1200

export type HomeList = Extract<keyof ProductController, `list${string}`>
type HomeLists = Pick<ProductController, HomeList>

/** What is open only for a while: a page with exclusive prices, and a live sale. */
const events = ['hotSite', 'live'] as const
type HomeEvent = (typeof events)[number]
const getStorageKey = (event: HomeEvent) => `home-${event}`

/**
 * The shelves and banners of the home. Replace a list instead of changing it, otherwise `useHome` doesn't notice. The list of a
 * shelf contains one element, or is empty if the home doesn't have that shelf.
 */
export class ProductController extends ChangeNotifier {
  isLoading = false
  bannersLoaded = false
  /** Why the banners couldn't be loaded. The rest of the home has probably failed for the same reason. */
  failure?: Failure
  showCasesLoaded = false
  /**
   * True if the store's own shelves appeared before the recommendations. They stay above them until the app closes, so that
   * nothing moves.
   */
  areRecommendationsLate = false
  /**
   * True once the code is loaded that draws the store's own shelves. Until then, the top of the home waits for recommendations.
   */
  isLowerHomeLoaded = false
  /** True if the store has filled a shelf while recommendations might still arrive. It may not be drawn yet. */
  #areStoreShelvesFirst = false

  listSideBanners: BannerModel[] = []
  listThematicBanners: BannerModel[] = []
  listCategories: BannerModel[] = []
  listSegments: BannerModel[] = []
  listFindInStore: BannerModel[] = []
  listBrandBanners: BannerModel[] = []

  /** The open page with exclusive prices. Undefined if none is open. */
  hotSite: HotSite | undefined
  /** The current live sale. Undefined if there is none. */
  live: LiveModel | undefined
  /**
   * Events of the last run that haven't been loaded again yet. They have a placeholder, so that nothing moves when they appear.
   */
  expectedEvents = new Set(events.filter(event => storage.get(getStorageKey(event))))
  /**
   * Events that were loaded after the first shelf had appeared. Their banners stay below it until the app closes, so that nothing
   * moves.
   */
  lateEvents = new Set<HomeEvent>()
  isFirstShelfSeen = false

  listYouVisited: ProductShowCaseModel[] = []
  listYouBought: ProductShowCaseModel[] = []
  listAlmostBought: ProductShowCaseModel[] = []
  /** Contains the products themselves, not a shelf. */
  listOffersOfTheWeek: ProductShowCaseModel[] = []

  listOffersOfTheDay: ShowCaseModel[] = []
  listBestSellers: ShowCaseModel[] = []
  listMostPopular: ShowCaseModel[] = []
  listFreeShippingFestival: ShowCaseModel[] = []
  listNew4You: ShowCaseModel[] = []
  listHighlightOfTheDay: ShowCaseModel[] = []
  listFromPrice: ShowCaseModel[] = []

  #shelvesOwner: number | undefined
  /** The latest load of the shelves. */
  #showCasesPromise: Promise<void> | undefined
  /** The switches and the customer that the latest load was for. If they change, the shelves must be loaded again. */
  #showCasesKey = ''
  #preloadedRecommendations: ReturnType<typeof tryFetchRecommendations> | undefined
  #preloadedBanners: ReturnType<typeof showcases.fetchAdminBanners> | undefined
  #areEventsPreloaded = false
  #startBannersRequest = createNewestRequestTracker()
  #startShowCasesRequest = createNewestRequestTracker()

  /**
   * The owner of the personal shelves, undefined for a guest. A new owner empties them: nobody may see those of somebody else.
   */
  get shelvesOwner() {
    return this.#shelvesOwner
  }

  set shelvesOwner(customer: number | undefined) {
    if (customer === this.#shelvesOwner) return
    this.#shelvesOwner = customer
    this.setListsAndCheckLateness(toPersonalShelves([]))
  }

  /** True if there is neither a shelf nor a banner. */
  get isEmpty(): boolean {
    return Object.values(this).every(value => !Array.isArray(value) || !value.length)
  }

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }

  /** Makes the next load request everything again. The old content stays until the answers arrive. */
  resetHome() {
    this.bannersLoaded = false
    this.showCasesLoaded = false
    this.notifyListeners()
  }

  /** Loads the banners, and starts to load the events. */
  async getAdminBanners() {
    const banners = this.bannersLoaded ? undefined : this.#loadBanners()
    // Start these a moment later. The recommendations are more urgent, but must read the phone's id before their request.
    if (!this.#areEventsPreloaded) setTimeout(() => this.#loadHotSiteAndLiveSale())
    this.#areEventsPreloaded = false
    await banners
  }

  #loadHotSiteAndLiveSale() {
    void this.loadHotSite()
    void this.loadLiveSale()
  }

  async #loadBanners() {
    const isNewest = this.#startBannersRequest()
    const request = this.#preloadedBanners ?? showcases.fetchAdminBanners()
    this.#preloadedBanners = undefined
    const { value: groups = [], failure } = await request
    if (!isNewest()) return
    this.failure = failure
    this.bannersLoaded = groups.length > 0
    const lists = groups.flatMap(({ typeBanner, banners }) => {
      const listName = bannerLists[typeBanner as keyof typeof bannerLists]
      return listName ? [[listName, banners]] : []
    })
    this.setListsAndCheckLateness(Object.fromEntries(lists))
  }

  /** If several hot sites are open, the home shows the first. If loading fails, it keeps the old one. */
  async loadHotSite() {
    const { value: hotSites } = await fetchHotsitePPL()
    if (hotSites) this.hotSite = hotSites[0]
    this.#recordEventBanner('hotSite', hotSites && !!this.hotSite?.banner)
  }

  async loadLiveSale() {
    const { value: broadcasts } = await fetchCurrentBroadcasts()
    if (broadcasts) this.live = broadcasts[0]
    this.#recordEventBanner('live', broadcasts && !!this.liveBanner)
  }

  get liveBanner() {
    const isForPhone = isAndroid ? this.live?.showAndroid : this.live?.showIOS
    return isForPhone ? this.live?.banner : undefined
  }

  /** Saves for the next run whether an event has a banner. `hasBanner` is undefined if the service hasn't answered. */
  #recordEventBanner(event: HomeEvent, hasBanner?: boolean) {
    const hadBanner = !!storage.get(getStorageKey(event))
    if (hasBanner && !hadBanner && this.isFirstShelfSeen) this.lateEvents.add(event)
    this.expectedEvents.delete(event)
    if (hasBanner !== undefined) storage.set(getStorageKey(event), hasBanner ? 'on' : '')
    this.notifyListeners()
  }

  /**
   * Loads the shelves, unless that has been done or is running. They are loaded again after `resetHome`, if another customer may
   * get other recommendations, and if the store's switches have arrived or changed.
   */
  getShowCases() {
    const { code, hasLoadFailed } = scope.userController
    this.shelvesOwner = hasLoadFailed ? undefined : code
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    const key = [habilitaEntregaZuno, utilizarVitrineChaordicHome, utilizarVitrineChaordicHome && this.shelvesOwner].join()
    if (!this.showCasesLoaded || key !== this.#showCasesKey) {
      this.#showCasesKey = key
      this.#showCasesPromise = this.#loadRecommendedAndStoreShelves()
    }
    return this.#showCasesPromise
  }

  async #loadRecommendedAndStoreShelves() {
    this.showCasesLoaded = true
    const isNewest = this.#startShowCasesRequest()
    /** The shelves loaded so far. Both the recommendations and the store may fill a shelf: the first to arrive keeps it. */
    const filledShelves: Partial<HomeLists> = {}

    const recommendations = this.#fetchRecommendations().then(recommended => {
      if (!recommended || !isNewest()) return
      this.showCasesLoaded = true
      Object.assign(filledShelves, { ...toPersonalShelves(recommended), ...toGeneralShelves(recommended), ...filledShelves })
      this.setListsAndCheckLateness(filledShelves)
    })
    const isInTime = await Promise.race([recommendations.then(() => true), wait(maxRecommendationsWait).then(() => false)])
    if (!isNewest()) return
    // On the very first start, the switch that turns recommendations on may arrive later.
    const isSwitchUnknown = !Data.genericConfig.utilizarVitrineChaordicHome && !hasSavedConfigurations()
    const mayBeRecommendedLater = !isInTime || isSwitchUnknown

    const fillShelfFromStore = async ([listName, fetchShelf]: (typeof storeShelves)[number]) => {
      if (filledShelves[listName]) return
      const { value: shelf } = await fetchShelf()
      if (!shelf || filledShelves[listName] || !isNewest()) return
      if (shelf.length) {
        filledShelves[listName] = shelf
        this.#areStoreShelvesFirst ||= mayBeRecommendedLater && !this.listOffersOfTheWeek.length
      }
      this.setListsAndCheckLateness({ [listName]: shelf })
    }
    await Promise.all(storeShelves.map(fillShelfFromStore))
    if (isNewest()) this.showCasesLoaded = Object.keys(filledShelves).length > 0
  }

  async #fetchRecommendations() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    const { shelvesOwner } = this
    const preloaded = shelvesOwner ? undefined : this.#preloadedRecommendations
    this.#preloadedRecommendations = undefined
    const recommended = (preloaded && (await preloaded)) ?? (await tryFetchRecommendations(shelvesOwner))
    // After a start, only the customer's id is known at first. Their shelves may be shown once their record confirms the sign-in.
    if (shelvesOwner && (await scope.userController.waitForCustomer())?.idClient !== shelvesOwner) return
    return recommended
  }

  /** For the very first start: requests the home's content while the store's switches, on which it depends, are still loading. */
  preloadRecommendationsAndBanners() {
    this.#preloadedRecommendations = tryFetchRecommendations()
    this.#preloadedBanners = showcases.fetchAdminBanners()
    this.#loadHotSiteAndLiveSale()
    this.#areEventsPreloaded = true
  }

  /** Replaces lists, and notes if the store's own shelves are now drawn without any recommendations above them. */
  setListsAndCheckLateness(lists: Partial<HomeLists>) {
    Object.assign(this, lists)
    const areStoreShelvesDrawn = this.#areStoreShelvesFirst && this.isLowerHomeLoaded
    if (areStoreShelvesDrawn && !this.listOffersOfTheWeek.length) this.areRecommendationsLate = true
    this.notifyListeners()
  }

  setLowerHomeLoaded() {
    this.isLowerHomeLoaded = true
    // This changes no list, but decides whether the recommendations are late.
    this.setListsAndCheckLateness({})
  }

  /** Reports that a recommended product was tapped. */
  clickViewProductChaordic(trackingUrl: string | null) {
    if (trackingUrl) showcases.clickViewProductChaordic(trackingUrl)
  }

  /** From now on, calls `clickViewProductDetail` after each view of a product. Returns a function that stops this. */
  listenToProductViews() {
    return lastProductView.addListener(() => {
      const { user, productId, price } = lastProductView.value!
      this.clickViewProductDetail(user, productId, price).catch(() => undefined)
    })
  }

  /** Reports that a product was viewed, then loads the customer's personal shelves again. */
  async clickViewProductDetail(user: UserModel | undefined, productId: number, price: number) {
    const { reportViewAndReloadShelves } = await import('./reportViewAndReloadShelves')
    await reportViewAndReloadShelves(this, user, productId, price)
  }
}

const tryFetchRecommendations = (customer?: number) => showcases.fetchShowCasesChaordic(customer).catch(() => undefined)
