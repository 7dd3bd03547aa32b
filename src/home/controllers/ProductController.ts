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

type StoreList = (typeof storeShelves)[number][0]
type FetchStoreShelf = (typeof storeShelves)[number][1]

/** How long the store's own shelves wait for recommendations, in milliseconds. */
const maxRecommendationsWait = 1200

export type HomeList = Extract<keyof ProductController, `list${string}`>
type HomeLists = Pick<ProductController, HomeList>

/** One load of all shelves. */
interface ShelvesLoad {
  isNewest: () => boolean
  /** The shelves loaded so far. Both the recommendations and the store may fill a shelf: the first to arrive keeps it. */
  filledShelves: Partial<HomeLists>
  /** True if recommendations may arrive after the store's own shelves. */
  mayBeRecommendedLater: boolean
}

/** The events that have a banner on the home: a page with exclusive prices, and a live sale. Both are open only for a while. */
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
   * True if the store's own shelves appeared before the recommended ones. The offers of the week, which are recommended, then stand
   * below the offers of the day until the app closes, so that nothing moves.
   */
  areRecommendationsLate = false
  /**
   * True once the code is loaded that draws the store's own shelves. Until then, the top of the home waits for recommendations.
   */
  isLowerHomeLoaded = false
  /** True if the store has filled a shelf while recommendations might still arrive. That shelf may not be drawn yet. */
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
   * The customer whose personal shelves are shown. Undefined for a guest. A change empties these shelves, so that nobody sees what
   * another customer has bought.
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
    // all arrays of this class are shelves or banners
    const lists = Object.values(this).filter(Array.isArray)
    return lists.every(list => !list.length)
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
    const bannersRequest = this.bannersLoaded ? undefined : this.#loadBanners()
    // The request for the recommendations is more urgent, but starts late because it must read the phone's id first. So the events
    // wait for a moment.
    if (!this.#areEventsPreloaded) setTimeout(() => this.#loadHotSiteAndLiveSale())
    this.#areEventsPreloaded = false
    await bannersRequest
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
    const lists: Partial<HomeLists> = {}
    for (const { typeBanner, banners } of groups) {
      const listName = bannerLists[typeBanner as keyof typeof bannerLists]
      if (listName) lists[listName] = banners
    }
    this.setListsAndCheckLateness(lists)
  }

  /** If several hot sites are open, the home shows the first. If loading fails, it keeps the old one. */
  async loadHotSite() {
    const { value: hotSites } = await fetchHotsitePPL()
    if (hotSites) {
      this.hotSite = hotSites[0]
      this.#saveBannerAndCheckLateness('hotSite', !!this.hotSite?.banner)
    }
    this.#removePlaceholder('hotSite')
  }

  async loadLiveSale() {
    const { value: broadcasts } = await fetchCurrentBroadcasts()
    if (broadcasts) {
      this.live = broadcasts[0]
      this.#saveBannerAndCheckLateness('live', !!this.liveBanner)
    }
    this.#removePlaceholder('live')
  }

  /** The banner of the live sale. Undefined if the store doesn't show that sale on this kind of phone. */
  get liveBanner() {
    const isForThisPhone = isAndroid ? this.live?.showAndroid : this.live?.showIOS
    return isForThisPhone ? this.live?.banner : undefined
  }

  /** Saves whether an event has a banner, so that the next run of the app keeps its place free. */
  #saveBannerAndCheckLateness(event: HomeEvent, hasBanner: boolean) {
    const hadPlaceholder = !!storage.get(getStorageKey(event))
    // without a placeholder, the banner would push down a shelf that the customer already sees
    const isLate = hasBanner && !hadPlaceholder && this.isFirstShelfSeen
    if (isLate) this.lateEvents.add(event)
    storage.set(getStorageKey(event), hasBanner ? 'on' : '')
  }

  #removePlaceholder(event: HomeEvent) {
    this.expectedEvents.delete(event)
    this.notifyListeners()
  }

  /**
   * Loads the shelves, unless that has been done or is running. They are loaded again after `resetHome`, if another customer may
   * get other recommendations, and if the store's switches have arrived or changed.
   */
  getShowCases() {
    const { code, hasLoadFailed } = scope.userController
    // if the customer's record can't be loaded, nobody has confirmed that they are still signed in: show the shelves for a guest
    this.shelvesOwner = hasLoadFailed ? undefined : code
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    // only recommended shelves depend on the customer
    const customer = utilizarVitrineChaordicHome ? this.shelvesOwner : undefined
    const key = [habilitaEntregaZuno, utilizarVitrineChaordicHome, customer].join()
    const areShelvesCurrent = this.showCasesLoaded && key === this.#showCasesKey
    if (!areShelvesCurrent) {
      this.#showCasesKey = key
      this.#showCasesPromise = this.#loadRecommendedAndStoreShelves()
    }
    return this.#showCasesPromise
  }

  async #loadRecommendedAndStoreShelves() {
    // set this at once, so that another call of `getShowCases` doesn't start a second load
    this.showCasesLoaded = true
    const load: ShelvesLoad = { isNewest: this.#startShowCasesRequest(), filledShelves: {}, mayBeRecommendedLater: false }
    const recommendations = this.#loadRecommendedShelves(load).then(() => true)
    const timeout = wait(maxRecommendationsWait).then(() => false)
    const isInTime = await Promise.race([recommendations, timeout])
    if (!load.isNewest()) return
    // on the very first start, the switch that turns recommendations on may arrive later
    const isSwitchUnknown = !Data.genericConfig.utilizarVitrineChaordicHome && !hasSavedConfigurations()
    load.mayBeRecommendedLater = !isInTime || isSwitchUnknown
    await Promise.all(storeShelves.map(([listName, fetchShelf]) => this.#loadStoreShelf(load, listName, fetchShelf)))
    // if there is no shelf at all, the next call of `getShowCases` tries again
    if (load.isNewest()) this.showCasesLoaded = Object.keys(load.filledShelves).length > 0
  }

  async #loadRecommendedShelves({ isNewest, filledShelves }: ShelvesLoad) {
    const recommended = await this.#fetchRecommendations()
    if (!recommended || !isNewest()) return
    // this is false if the store's own shelves have failed meanwhile
    this.showCasesLoaded = true
    const recommendedShelves = { ...toPersonalShelves(recommended), ...toGeneralShelves(recommended) }
    // shelves that the store has filled meanwhile stay
    Object.assign(filledShelves, { ...recommendedShelves, ...filledShelves })
    this.setListsAndCheckLateness(filledShelves)
  }

  /** Fills one of the store's own shelves, unless the recommendations have filled it. */
  async #loadStoreShelf(load: ShelvesLoad, listName: StoreList, fetchShelf: FetchStoreShelf) {
    const { isNewest, filledShelves, mayBeRecommendedLater } = load
    if (filledShelves[listName]) return
    const { value: shelf } = await fetchShelf()
    if (!shelf || filledShelves[listName] || !isNewest()) return
    if (shelf.length) {
      filledShelves[listName] = shelf
      // the recommended top shelf would push this one down if it came later
      const isTopShelfMissing = !this.listOffersOfTheWeek.length
      if (mayBeRecommendedLater && isTopShelfMissing) this.#areStoreShelvesFirst = true
    }
    this.setListsAndCheckLateness({ [listName]: shelf })
  }

  /** Returns undefined if the service fails, if the store has turned recommendations off, or if the customer has signed out. */
  async #fetchRecommendations() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    const { shelvesOwner } = this
    const preloaded = this.#preloadedRecommendations
    this.#preloadedRecommendations = undefined
    if (!shelvesOwner) {
      // the preloaded recommendations are those for a guest; if they have failed, request them again
      const recommended = preloaded && (await preloaded)
      return recommended ?? tryFetchRecommendations()
    }
    const recommended = await tryFetchRecommendations(shelvesOwner)
    // After a start, only the customer's id is known at first. Their shelves may be shown once their record confirms the sign-in.
    const customer = await scope.userController.waitForCustomer()
    return customer?.idClient === shelvesOwner ? recommended : undefined
  }

  /**
   * Requests the home's content before the store's switches have arrived. This saves time on the very first start, when the phone
   * has no saved switches.
   */
  preloadRecommendationsAndBanners() {
    this.#preloadedRecommendations = tryFetchRecommendations()
    this.#preloadedBanners = showcases.fetchAdminBanners()
    this.#loadHotSiteAndLiveSale()
    this.#areEventsPreloaded = true
  }

  /** Replaces lists, and sets `areRecommendationsLate` if the store's own shelves are now drawn before the recommended ones. */
  setListsAndCheckLateness(lists: Partial<HomeLists>) {
    Object.assign(this, lists)
    const areStoreShelvesDrawn = this.#areStoreShelvesFirst && this.isLowerHomeLoaded
    // The offers of the week are the top shelf, and always recommended. Arriving now, they would push the store's own shelves down.
    const isTopShelfMissing = !this.listOffersOfTheWeek.length
    if (areStoreShelvesDrawn && isTopShelfMissing) this.areRecommendationsLate = true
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
