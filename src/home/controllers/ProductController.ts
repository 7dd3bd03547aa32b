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
import { isStillPendingAfter } from '#/platform/wait'
import { lastProductView } from '#/products/controllers/productViews'
import { fetchHotsitePPL, type HotSite } from '#/products/repository/hotSites'
import { toNonPersonalShelves, toPersonalShelves } from './recommendedShelves'

const bannerLists = {
  'side-banner': 'listSideBanners',
  thematic: 'listThematicBanners',
  categories: 'listCategories',
  segments: 'listSegments',
  'find-in-store': 'listFindInStore',
  'brand-banners': 'listBrandBanners',
} as const

const offersOfTheDay = ['listOffersOfTheDay', showcases.fetchOffersOfTheDay] as const

/** The shelves that the store's own service fills if the recommendation service sends nothing for them in time. */
const storeShelves = [
  offersOfTheDay,
  ['listBestSellers', showcases.fetchBestSellersProducts],
  ['listNew4You', showcases.fetchNewForYouProducts],
] as const

type StoreShelf = (typeof storeShelves)[number]

/** How long the store's own shelves wait for the recommended ones, in milliseconds. */
const maxRecommendationsWait = 1200

type HomeLists = Pick<ProductController, Extract<keyof ProductController, `list${string}`>>

/** The banners that the home has only for a while: of a hot site (a page with exclusive prices), and of a live sale. */
const eventBanners = ['hotSite', 'live'] as const
type EventBanner = (typeof eventBanners)[number]
const getStorageKey = (banner: EventBanner) => `home-${banner}`

/**
 * The shelves and banners of the home. Replace a list instead of changing it, otherwise `useHomeValue` doesn't notice. Each shelf
 * has a list of its own, which is empty if the home doesn't have that shelf.
 */
export class ProductController extends ChangeNotifier {
  isLoading = false
  bannersLoaded = false
  /** Why the banners couldn't be loaded. An empty home shows it, because the shelves have probably failed for the same reason. */
  failure?: Failure
  showCasesLoaded = false
  /**
   * True if the store's own shelves were visible before the offers of the week came. The home then shows these offers further
   * down until the app restarts, so that the visible shelves don't move.
   */
  areOffersOfTheWeekLate = false
  /**
   * True once the code of `LowerHome`, which shows the store's own shelves, is loaded. Until then, the placeholder of the offers
   * of the week stays even if no offers come, because nothing else could fill its place.
   */
  isLowerHomeLoaded = false
  /** True if one of the store's own shelves has arrived while the offers of the week were still expected. */
  #haveStoreShelvesPrecededOffers = false

  listSideBanners: BannerModel[] = []
  listThematicBanners: BannerModel[] = []
  listCategories: BannerModel[] = []
  listSegments: BannerModel[] = []
  listFindInStore: BannerModel[] = []
  listBrandBanners: BannerModel[] = []

  /** The current hot site, a page with exclusive prices. Undefined if there is none. */
  hotSite: HotSite | undefined
  /** The current live sale. Undefined if there is none, or if the store doesn't show it on this kind of phone. */
  live: LiveModel | undefined
  /** Event banners that are still loading, but were there in the last run of the app. A placeholder keeps their space. */
  expectedBanners = new Set(eventBanners.filter(banner => storage.get(getStorageKey(banner))))
  /** Event banners that arrived after the first shelf was visible. They stand below it, so that it doesn't move. */
  lateBanners = new Set<EventBanner>()
  isFirstShelfSeen = false

  listYouVisited: ProductShowCaseModel[] = []
  listYouBought: ProductShowCaseModel[] = []
  listAlmostBought: ProductShowCaseModel[] = []
  /** Each entry is an offer. In the other lists of shelves, the only entry is a shelf, which contains its `products`. */
  listOffersOfTheWeek: ProductShowCaseModel[] = []

  listOffersOfTheDay: ShowCaseModel[] = []
  listBestSellers: ShowCaseModel[] = []
  listMostPopular: ShowCaseModel[] = []
  listFreeShippingFestival: ShowCaseModel[] = []
  listNew4You: ShowCaseModel[] = []
  listHighlightOfTheDay: ShowCaseModel[] = []
  listFromPrice: ShowCaseModel[] = []

  /** The customer whose personal shelves are shown. Undefined for a guest. */
  shelvesOwner: number | undefined
  /** The shelves of the latest load. If the store and the recommendation service send the same one, the first to arrive stays. */
  #filledShelves: Partial<HomeLists> = {}
  #shelvesLoad: Promise<void> | undefined
  /** Tells for which customer and which feature flags the shelves were loaded. If these change, the shelves are loaded again. */
  #loadedShelvesKey = ''
  #preloadedRecommendations: ReturnType<typeof tryFetchRecommendations> | undefined
  #preloadedBanners: ReturnType<typeof showcases.fetchAdminBanners> | undefined
  #startBannerLoad = createNewestRequestTracker()
  #startShelfLoad = createNewestRequestTracker()

  /** Sets the customer to whom the home recommends products. Removes the personal shelves of the previous customer. */
  changeShelvesOwner(customer: number | undefined) {
    if (customer === this.shelvesOwner) return
    this.shelvesOwner = customer
    const emptyPersonalShelves = toPersonalShelves([])
    this.setShelves(emptyPersonalShelves) // nobody may see what another customer has bought
  }

  /** True if there is neither a shelf nor a banner. */
  get isEmpty(): boolean {
    // counts all arrays of this class, so don't add one that holds anything but shelves or banners
    const lists = Object.values(this).filter(Array.isArray)
    return lists.every(list => !list.length)
  }

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }

  /** After this, the next load requests everything again. The old content stays until the answers arrive. */
  resetHome() {
    this.bannersLoaded = false
    this.showCasesLoaded = false
    this.notifyListeners()
  }

  /** Loads the banners. Also starts to load the hot site and the live sale, but doesn't wait for them. */
  async getAdminBanners() {
    const isPreloading = !!this.#preloadedBanners // `preloadHome` then also loads the event banners
    // Load the event banners a moment later, so that the request for recommendations goes first. It is more urgent, but must wait
    // for the phone's id.
    if (!isPreloading) setTimeout(() => this.#loadEventBanners(), 0)
    if (!this.bannersLoaded) await this.#loadBanners()
  }

  #loadEventBanners() {
    void this.loadHotSite()
    void this.loadLiveSale()
  }

  async #loadBanners() {
    const isNewestLoad = this.#startBannerLoad()
    const request = this.#preloadedBanners ?? showcases.fetchAdminBanners()
    this.#preloadedBanners = undefined // a refresh must request them again
    const { value: groups = [], failure } = await request
    if (!isNewestLoad()) return
    this.failure = failure
    this.bannersLoaded = groups.length > 0
    // for example, the banners of the type "categories" go into `listCategories`
    for (const { typeBanner, banners } of groups) {
      const listName = bannerLists[typeBanner as keyof typeof bannerLists]
      const isShownOnHome = !!listName
      if (isShownOnHome) this[listName] = banners
    }
    this.notifyListeners()
  }

  /** Loads the hot site, a page with exclusive prices. If there are several, uses the first. A failure keeps the old one. */
  async loadHotSite() {
    const { value: hotSites } = await fetchHotsitePPL()
    if (hotSites) {
      this.hotSite = hotSites[0]
      this.#markBannerIfLate('hotSite', this.hotSite?.banner)
    }
    this.#removePlaceholder('hotSite') // the banner is here, or it doesn't come
  }

  async loadLiveSale() {
    const { value: broadcasts } = await fetchCurrentBroadcasts()
    if (broadcasts) {
      const [live] = broadcasts
      const isForThisPhone = isAndroid ? live?.showAndroid : live?.showIOS
      this.live = isForThisPhone ? live : undefined
      this.#markBannerIfLate('live', this.live?.banner)
    }
    this.#removePlaceholder('live')
  }

  #removePlaceholder(banner: EventBanner) {
    this.expectedBanners.delete(banner)
    this.notifyListeners()
  }

  /** Event banners stand at the top of the home, but a late one stands below the first shelf, so that the shelf doesn't move. */
  #markBannerIfLate(banner: EventBanner, image: string | undefined) {
    // if the last load found a banner, the home has reserved space at the top, so this banner pushes nothing down and isn't late
    const isSpaceReserved = !!storage.get(getStorageKey(banner))
    const isLate = !!image && !isSpaceReserved && this.isFirstShelfSeen
    if (isLate) this.lateBanners.add(banner)
    storage.set(getStorageKey(banner), image ? 'on' : '') // tells the next load whether there was a banner
  }

  /** Loads the shelves, unless they are already loaded, or being loaded, for this customer and these feature flags. */
  getShowCases() {
    const { code: customerId, hasLoadFailed } = scope.userController
    // without the customer's record, `fetchCustomerRecommendations` returns nothing, so load the shelves that a guest gets
    this.changeShelvesOwner(hasLoadFailed ? undefined : customerId)
    const shelvesKey = this.#getShelvesKey()
    const areShelvesCurrent = this.showCasesLoaded && shelvesKey === this.#loadedShelvesKey
    if (!areShelvesCurrent) {
      this.#loadedShelvesKey = shelvesKey
      this.#shelvesLoad = this.#loadShelves()
    }
    return this.#shelvesLoad
  }

  /** Returns a text that changes if the shelves must be loaded again. */
  #getShelvesKey() {
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    // without recommendations, all customers see the same shelves, so leave the customer out: a sign-in then reloads nothing
    const customer = utilizarVitrineChaordicHome ? this.shelvesOwner : undefined
    return [habilitaEntregaZuno, utilizarVitrineChaordicHome, customer].join()
  }

  async #loadShelves() {
    this.showCasesLoaded = true // already now, so that another call of `getShowCases` doesn't start a second load
    this.#filledShelves = {}
    const isNewestLoad = this.#startShelfLoad()
    const recommendations = this.#loadRecommendedShelves(isNewestLoad)
    const areRecommendationsLoading = await isStillPendingAfter(maxRecommendationsWait, recommendations)
    if (!isNewestLoad()) return
    await this.#loadStoreShelves(isNewestLoad, areRecommendationsLoading)
    // if there is no shelf at all, the next call of `getShowCases` tries again
    if (isNewestLoad()) this.showCasesLoaded = Object.keys(this.#filledShelves).length > 0
  }

  /** Loads the store's own shelves for those lists that no recommendations have filled so far. */
  #loadStoreShelves(isNewestLoad: () => boolean, areRecommendationsLoading: boolean) {
    // on the very first start, the flag that turns on recommendations may still arrive, so expect them
    const isFlagUnknown = !Data.genericConfig.utilizarVitrineChaordicHome && !hasSavedConfigurations()
    const areRecommendationsExpected = areRecommendationsLoading || isFlagUnknown
    const missingShelves = storeShelves.filter(([listName]) => !this.#filledShelves[listName])
    return Promise.all(missingShelves.map(shelf => this.#loadStoreShelf(shelf, isNewestLoad, areRecommendationsExpected)))
  }

  async #loadRecommendedShelves(isNewestLoad: () => boolean) {
    const recommended = await this.#fetchRecommendations()
    if (!recommended || !isNewestLoad()) return
    this.showCasesLoaded = true // again, because `#loadShelves` sets it to false if the store's own shelves have failed before
    const recommendedShelves = { ...toPersonalShelves(recommended), ...toNonPersonalShelves(recommended) }
    // shelves that the store has already filled stay as they are, so that nothing changes under the customer's eyes
    this.#filledShelves = { ...recommendedShelves, ...this.#filledShelves }
    this.setShelves(this.#filledShelves)
  }

  async #loadStoreShelf([listName, fetchShelf]: StoreShelf, isNewestLoad: () => boolean, areRecommendationsExpected: boolean) {
    const { value: shelf } = await fetchShelf()
    const isFilledMeanwhile = !!this.#filledShelves[listName]
    if (!shelf || isFilledMeanwhile || !isNewestLoad()) return
    this.#filledShelves[listName] = shelf
    // The offers of the week come with the recommendations, and stand above this shelf. If they arrive later, they must not push
    // it down, so `#haveStoreShelvesPrecededOffers` makes the home show them further down.
    const areOffersExpected = areRecommendationsExpected && !this.listOffersOfTheWeek.length
    if (areOffersExpected) this.#haveStoreShelvesPrecededOffers = true
    this.setShelves({ [listName]: shelf })
  }

  /**
   * Loads the offers of the day if they are missing in the latest load of the shelves. If that fails too, removes those of an
   * earlier load, because they have ended. Returns whether the home has new offers.
   */
  async loadMissingOffersOfTheDay() {
    const hasNewOffers = () => !!this.#filledShelves.listOffersOfTheDay
    if (hasNewOffers()) return true
    await this.#loadStoreShelf(offersOfTheDay, () => true, false)
    if (!hasNewOffers()) this.setShelves({ listOffersOfTheDay: [] })
    return hasNewOffers()
  }

  /** Undefined if the service fails, if the store has turned recommendations off, or if `shelvesOwner` is no longer signed in. */
  async #fetchRecommendations() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    const preloadedForGuest = this.#preloadedRecommendations
    this.#preloadedRecommendations = undefined // a later load must request new ones
    if (this.shelvesOwner) return fetchCustomerRecommendations(this.shelvesOwner)
    return (await preloadedForGuest) ?? tryFetchRecommendations()
  }

  /** For the very first start, when no feature flags are saved yet: requests the home's content without waiting for them. */
  preloadHome() {
    this.#preloadedRecommendations = tryFetchRecommendations()
    this.#preloadedBanners = showcases.fetchAdminBanners()
    this.#loadEventBanners()
  }

  setShelves(shelves: Partial<HomeLists>) {
    Object.assign(this, shelves) // replaces only the lists that `shelves` contains
    this.#markOffersOfTheWeekIfLate()
    this.notifyListeners()
  }

  setLowerHomeLoaded() {
    this.isLowerHomeLoaded = true
    this.#markOffersOfTheWeekIfLate()
    this.notifyListeners()
  }

  #markOffersOfTheWeekIfLate() {
    const areStoreShelvesVisible = this.#haveStoreShelvesPrecededOffers && this.isLowerHomeLoaded
    const areOffersMissing = !this.listOffersOfTheWeek.length
    // offers that came now would push down the visible shelves, so the home must show these offers further down
    if (areStoreShelvesVisible && areOffersMissing) this.areOffersOfTheWeekLate = true
  }

  /** Reports that a recommended product was tapped. */
  clickViewProductChaordic(trackingUrl: string | null) {
    if (trackingUrl) showcases.clickViewProductChaordic(trackingUrl)
  }

  /** From now on, reports each view of a product to the recommendation service. Returns a function that stops this. */
  startReportingProductViews() {
    return lastProductView.addListener(() => {
      const { user, productId, price } = lastProductView.value!
      // in spite of its name, this reports the view, and then reloads the personal shelves
      this.clickViewProductDetail(user, productId, price).catch(() => undefined)
    })
  }

  async clickViewProductDetail(user: UserModel | undefined, productId: number, price: number) {
    const { reportViewAndReloadShelves } = await import('./reportViewAndReloadShelves')
    await reportViewAndReloadShelves(this, user, productId, price)
  }
}

const tryFetchRecommendations = (customer?: number) => showcases.fetchShowCasesChaordic(customer).catch(() => undefined)

async function fetchCustomerRecommendations(customerId: number) {
  const recommended = await tryFetchRecommendations(customerId)
  // At the start, only the saved id of the last customer is known. Perhaps they are no longer signed in, so wait for their
  // account before showing personal shelves.
  const customer = await scope.userController.waitForCustomer()
  return customer?.idClient === customerId ? recommended : undefined
}
