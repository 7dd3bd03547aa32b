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

/** The shelves that the store fills by itself if there are no recommendations for them. */
const storeShelves = [
  ['listOffersOfTheDay', showcases.fetchOffersOfTheDay],
  ['listBestSellers', showcases.fetchBestSellersProducts],
  ['listNew4You', showcases.fetchNewForYouProducts],
] as const

type StoreShelf = (typeof storeShelves)[number]

/** How long the store's own shelves wait for the recommended ones, in milliseconds. */
const maxRecommendationsWait = 1200

export type HomeList = Extract<keyof ProductController, `list${string}`>
type HomeLists = Pick<ProductController, HomeList>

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
  /** True if the store's own shelves appeared first. The offers of the week then stand further down, so that nothing moves. */
  areRecommendationsLate = false
  /** True once the code for the store's own shelves is loaded. Until then, the top of the home waits for recommendations. */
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
  /** Events that the last run has shown and this one is still loading. A placeholder keeps their space free. */
  expectedEvents = new Set(events.filter(event => storage.get(getStorageKey(event))))
  /** Events that arrived after the first shelf had appeared. Their banners stay below it, so that nothing moves. */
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
  /** What the latest load has brought. The store and the recommendations may fill the same list: the first to arrive keeps it. */
  #filledShelves: Partial<HomeLists> = {}
  /** The latest load of the shelves. */
  #showCasesPromise: Promise<void> | undefined
  /** The switches and the customer that the latest load was for. If they change, the shelves must be loaded again. */
  #showCasesKey = ''
  #preloadedRecommendations: ReturnType<typeof tryFetchRecommendations> | undefined
  #preloadedBanners: ReturnType<typeof showcases.fetchAdminBanners> | undefined
  #areEventsPreloaded = false
  #startBannersRequest = createNewestRequestTracker()
  #startShowCasesRequest = createNewestRequestTracker()

  /** The customer whose personal shelves are shown. Undefined for a guest. */
  get shelvesOwner() {
    return this.#shelvesOwner
  }

  set shelvesOwner(customer: number | undefined) {
    if (customer === this.#shelvesOwner) return
    this.#shelvesOwner = customer
    // nobody may see what another customer has bought
    this.setListsAndCheckLateness({ listYouVisited: [], listYouBought: [], listAlmostBought: [] })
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
    // the recommendations are more urgent, but their request must first read the phone's id: so the events wait for a moment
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
    for (const { typeBanner, banners } of groups) {
      const listName = bannerLists[typeBanner as keyof typeof bannerLists]
      if (listName) this[listName] = banners
    }
    this.notifyListeners()
  }

  /** If several hot sites are open, the home shows the first. If loading fails, it keeps the old one. */
  async loadHotSite() {
    const { value: hotSites } = await fetchHotsitePPL()
    if (hotSites) {
      this.hotSite = hotSites[0]
      this.#saveBannerAndCheckLateness('hotSite', !!this.hotSite?.banner)
    }
    this.expectedEvents.delete('hotSite')
    this.notifyListeners()
  }

  async loadLiveSale() {
    const { value: broadcasts } = await fetchCurrentBroadcasts()
    if (broadcasts) {
      this.live = broadcasts[0]
      this.#saveBannerAndCheckLateness('live', !!this.liveBanner)
    }
    this.expectedEvents.delete('live')
    this.notifyListeners()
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

  /** Loads the shelves, unless that is done or running for the same customer and the same switches of the store. */
  getShowCases() {
    const { code, hasLoadFailed } = scope.userController
    // if the customer's record can't be loaded, nobody has confirmed that they are still signed in: show the shelves for a guest
    this.shelvesOwner = hasLoadFailed ? undefined : code
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    // the store's own shelves are the same for all customers
    const customer = utilizarVitrineChaordicHome ? this.shelvesOwner : undefined
    const key = [habilitaEntregaZuno, utilizarVitrineChaordicHome, customer].join()
    const areShelvesCurrent = this.showCasesLoaded && key === this.#showCasesKey
    if (!areShelvesCurrent) {
      this.#showCasesKey = key
      this.#showCasesPromise = this.#loadShelves()
    }
    return this.#showCasesPromise
  }

  async #loadShelves() {
    // set this at once, so that another call of `getShowCases` doesn't start a second load
    this.showCasesLoaded = true
    this.#filledShelves = {}
    const isNewest = this.#startShowCasesRequest()
    const recommendations = this.#loadRecommendedShelves(isNewest).then(() => true)
    const timeout = wait(maxRecommendationsWait).then(() => false)
    const isInTime = await Promise.race([recommendations, timeout])
    if (!isNewest()) return
    // on the very first start, the switch that turns recommendations on may arrive later
    const isSwitchUnknown = !Data.genericConfig.utilizarVitrineChaordicHome && !hasSavedConfigurations()
    const mayBeRecommendedLater = !isInTime || isSwitchUnknown
    const missingShelves = storeShelves.filter(([listName]) => !this.#filledShelves[listName])
    await Promise.all(missingShelves.map(shelf => this.#loadStoreShelf(shelf, isNewest, mayBeRecommendedLater)))
    // if there is no shelf at all, the next call of `getShowCases` tries again
    if (isNewest()) this.showCasesLoaded = Object.keys(this.#filledShelves).length > 0
  }

  async #loadRecommendedShelves(isNewest: () => boolean) {
    const recommended = await this.#fetchRecommendations()
    if (!recommended || !isNewest()) return
    // this is false if the store's own shelves have failed meanwhile
    this.showCasesLoaded = true
    // shelves that the store has filled meanwhile stay
    this.#filledShelves = { ...toPersonalShelves(recommended), ...toGeneralShelves(recommended), ...this.#filledShelves }
    this.setListsAndCheckLateness(this.#filledShelves)
  }

  async #loadStoreShelf([listName, fetchShelf]: StoreShelf, isNewest: () => boolean, mayBeRecommendedLater: boolean) {
    const { value: shelf } = await fetchShelf()
    const isFilledMeanwhile = !!this.#filledShelves[listName]
    if (!shelf || isFilledMeanwhile || !isNewest()) return
    this.#filledShelves[listName] = shelf
    // the recommended top shelf would push this one down if it came later
    const isTopShelfMissing = !this.listOffersOfTheWeek.length
    if (mayBeRecommendedLater && isTopShelfMissing) this.#areStoreShelvesFirst = true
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

  /** Saves time on the very first start: requests the home's content before the store's switches have arrived. */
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
    // The offers of the week are recommended, and stand at the top. Arriving now, they would push the store's shelves down.
    const isTopShelfMissing = !this.listOffersOfTheWeek.length
    if (areStoreShelvesDrawn && isTopShelfMissing) this.areRecommendationsLate = true
    this.notifyListeners()
  }

  setLowerHomeLoaded() {
    this.isLowerHomeLoaded = true
    // no list changes, but the recommendations may be late from now on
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
