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
import { toNonPersonalShelves, toPersonalShelves } from './recommendedShelves'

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

type HomeLists = Pick<ProductController, Extract<keyof ProductController, `list${string}`>>

/** The banners that the home has only for a while: of a hot site (a page with exclusive prices), and of a live sale. */
const eventBanners = ['hotSite', 'live'] as const
type EventBanner = (typeof eventBanners)[number]
const getStorageKey = (banner: EventBanner) => `home-${banner}`

/**
 * The shelves and banners of the home. Replace a list instead of changing it, otherwise `useHomeValue` doesn't notice. Each list
 * of shelves contains at most one shelf. An empty list means that the home doesn't have that shelf.
 */
export class ProductController extends ChangeNotifier {
  isLoading = false
  bannersLoaded = false
  /** Why the banners couldn't be loaded. An empty home shows this reason, because its shelves have probably failed for it too. */
  failure?: Failure
  showCasesLoaded = false
  /**
   * True if the store's own shelves were visible before the recommendations came. The recommended offers of the week then stand
   * lower until the app restarts, so that nothing moves.
   */
  areRecommendationsLate = false
  /**
   * True once `LowerHome` can show the store's own shelves. Until then, the placeholder of the offers of the week stays even if
   * no offers come, because the home would be empty there.
   */
  isLowerHomeLoaded = false
  /**
   * True if one of the store's own shelves has arrived before the recommendations, which may still come. Once that shelf is
   * visible, they count as late, because they would push it down.
   */
  #haveStoreShelvesComeFirst = false

  listSideBanners: BannerModel[] = []
  listThematicBanners: BannerModel[] = []
  listCategories: BannerModel[] = []
  listSegments: BannerModel[] = []
  listFindInStore: BannerModel[] = []
  listBrandBanners: BannerModel[] = []

  /** The current hot site, a page with exclusive prices. Undefined if there is none. */
  hotSite: HotSite | undefined
  live: LiveModel | undefined
  /** Event banners that are still loading, but were there in the last run of the app. A placeholder keeps their space. */
  expectedBanners = new Set(eventBanners.filter(banner => storage.get(getStorageKey(banner))))
  /** Event banners that arrived after the first shelf was visible. They stand below it, so that it doesn't move. */
  lateBanners = new Set<EventBanner>()
  isFirstShelfSeen = false

  listYouVisited: ProductShowCaseModel[] = []
  listYouBought: ProductShowCaseModel[] = []
  listAlmostBought: ProductShowCaseModel[] = []
  /** Has an entry for each product. In the lists of other shelves, the only entry is the shelf itself, with its `products`. */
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
  /** The shelves of the latest load. If the store's own shelf and a recommended one have the same list, the earlier one stays. */
  #filledShelves: Partial<HomeLists> = {}
  #showCasesPromise: Promise<void> | undefined
  /** Tells for which customer and which feature flags the shelves were loaded. If these change, the shelves are loaded again. */
  #loadedShelvesKey = ''
  #preloadedRecommendations: ReturnType<typeof tryFetchRecommendations> | undefined
  #preloadedBanners: ReturnType<typeof showcases.fetchAdminBanners> | undefined
  #areEventBannersPreloaded = false
  #startBannersRequest = createNewestRequestTracker()
  #startShowCasesRequest = createNewestRequestTracker()

  /** Sets the customer to whom the home recommends products. Removes the personal shelves of the previous customer. */
  changeShelvesOwner(customer: number | undefined) {
    if (customer === this.shelvesOwner) return
    this.shelvesOwner = customer
    // nobody may see what another customer has bought
    this.setShelves(toPersonalShelves([]))
  }

  /** True if there is neither a shelf nor a banner. */
  get isEmpty(): boolean {
    // every array in this class must hold shelves or banners, because all of them are counted here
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
    // The recommendations are more urgent, but their request starts a moment later, because it needs the phone's id. The timeout
    // lets that request go first.
    if (!this.#areEventBannersPreloaded) setTimeout(() => this.#loadEventBanners(), 0)
    this.#areEventBannersPreloaded = false // `preloadHome` replaces only the first load
    if (!this.bannersLoaded) await this.#loadBanners()
  }

  #loadEventBanners() {
    void this.loadHotSite()
    void this.loadLiveSale()
  }

  async #loadBanners() {
    const isNewestRequest = this.#startBannersRequest()
    const request = this.#preloadedBanners ?? showcases.fetchAdminBanners()
    this.#preloadedBanners = undefined
    const { value: groups = [], failure } = await request
    if (!isNewestRequest()) return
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
    this.expectedBanners.delete('hotSite')
    this.notifyListeners()
  }

  async loadLiveSale() {
    const { value: broadcasts } = await fetchCurrentBroadcasts()
    if (broadcasts) {
      this.live = broadcasts[0]
      this.#markBannerIfLate('live', this.liveSaleBanner) // the banner of `this.live`
    }
    this.expectedBanners.delete('live')
    this.notifyListeners()
  }

  /** Undefined if the store doesn't show the live sale on this kind of phone. */
  get liveSaleBanner() {
    const isForThisPhone = isAndroid ? this.live?.showAndroid : this.live?.showIOS
    return isForThisPhone ? this.live?.banner : undefined
  }

  /** A banner is late if it would push down the first shelf while the customer sees that shelf. */
  #markBannerIfLate(banner: EventBanner, image: string | undefined) {
    // the last run has saved whether there was a banner; if so, a placeholder has kept its space
    const hadPlaceholder = !!storage.get(getStorageKey(banner))
    const isLate = !!image && !hadPlaceholder && this.isFirstShelfSeen
    if (isLate) this.lateBanners.add(banner)
    storage.set(getStorageKey(banner), image ? 'on' : '') // for the next run
  }

  /** Loads the shelves, unless they are already loaded, or being loaded, for this customer and these feature flags. */
  getShowCases() {
    const { code: customerId, hasLoadFailed } = scope.userController
    // if the customer's record couldn't be loaded, `fetchCustomerRecommendations` returns nothing, so treat them as a guest
    this.changeShelvesOwner(hasLoadFailed ? undefined : customerId)
    const shelvesKey = this.#getShelvesKey()
    const areShelvesCurrent = this.showCasesLoaded && shelvesKey === this.#loadedShelvesKey
    if (!areShelvesCurrent) {
      this.#loadedShelvesKey = shelvesKey
      this.#showCasesPromise = this.#loadShelves()
    }
    return this.#showCasesPromise
  }

  #getShelvesKey() {
    const { utilizarVitrineChaordicHome, habilitaEntregaZuno } = Data.genericConfig
    // without recommendations, the shelves are the same for all customers, so a sign-in needn't load them again
    const customer = utilizarVitrineChaordicHome ? this.shelvesOwner : undefined
    // if this text changes, the shelves are loaded again
    return [habilitaEntregaZuno, utilizarVitrineChaordicHome, customer].join()
  }

  async #loadShelves() {
    // already true while the shelves are loading, so that another call of `getShowCases` doesn't start a second load
    this.showCasesLoaded = true
    this.#filledShelves = {}
    const isNewestLoad = this.#startShowCasesRequest()
    const loaded = this.#loadRecommendedShelves(isNewestLoad).then(() => false)
    const timedOut = wait(maxRecommendationsWait).then(() => true)
    // false if the recommendations come first, true if the timeout does
    const areRecommendationsLoading = await Promise.race([loaded, timedOut])
    if (!isNewestLoad()) return
    await this.#loadStoreShelves(isNewestLoad, areRecommendationsLoading)
    // if there is no shelf at all, the next call of `getShowCases` tries again
    if (isNewestLoad()) this.showCasesLoaded = Object.keys(this.#filledShelves).length > 0
  }

  /** Loads the store's own shelves where the recommended ones are missing or late. */
  #loadStoreShelves(isNewestLoad: () => boolean, areRecommendationsLoading: boolean) {
    // recommendations are off by default; on the very first start, the flag that turns them on may still arrive
    const isFlagUnknown = !Data.genericConfig.utilizarVitrineChaordicHome && !hasSavedConfigurations()
    const areRecommendationsExpected = areRecommendationsLoading || isFlagUnknown
    const missingShelves = storeShelves.filter(([listName]) => !this.#filledShelves[listName])
    return Promise.all(missingShelves.map(shelf => this.#loadStoreShelf(shelf, isNewestLoad, areRecommendationsExpected)))
  }

  async #loadRecommendedShelves(isNewestLoad: () => boolean) {
    const recommended = await this.#fetchRecommendations()
    if (!recommended || !isNewestLoad()) return
    // this is false if the store's own shelves couldn't be loaded, but now the home has the recommended shelves
    this.showCasesLoaded = true
    const recommendedShelves = { ...toPersonalShelves(recommended), ...toNonPersonalShelves(recommended) }
    // keeps the store's own shelves that have arrived first, so that nothing changes under the customer's eyes
    this.#filledShelves = { ...recommendedShelves, ...this.#filledShelves }
    this.setShelves(this.#filledShelves)
  }

  async #loadStoreShelf([listName, fetchShelf]: StoreShelf, isNewestLoad: () => boolean, areRecommendationsExpected: boolean) {
    const { value: shelf } = await fetchShelf()
    const isFilledMeanwhile = !!this.#filledShelves[listName]
    if (!shelf || isFilledMeanwhile || !isNewestLoad()) return
    this.#filledShelves[listName] = shelf
    // The offers of the week come with the recommendations, and stand above this shelf. If they arrived later, they would push it
    // down. The flag tells `#markRecommendationsIfLate` to prevent that.
    const areOffersExpected = areRecommendationsExpected && !this.listOffersOfTheWeek.length
    if (areOffersExpected) this.#haveStoreShelvesComeFirst = true
    this.setShelves({ [listName]: shelf })
  }

  /** Returns undefined if the service fails, if the store has turned recommendations off, or if the customer has signed out. */
  async #fetchRecommendations() {
    if (!Data.genericConfig.utilizarVitrineChaordicHome) return
    const customerId = this.shelvesOwner
    const preloaded = this.#preloadedRecommendations
    this.#preloadedRecommendations = undefined // they are used only once
    if (customerId) return fetchCustomerRecommendations(customerId)
    return fetchRecommendationsUnlessPreloaded(preloaded) // the preloaded ones are for a guest
  }

  /** Saves time on the very first start: requests the home's content without waiting for the store's feature flags. */
  preloadHome() {
    this.#preloadedRecommendations = tryFetchRecommendations()
    this.#preloadedBanners = showcases.fetchAdminBanners()
    this.#loadEventBanners()
    this.#areEventBannersPreloaded = true
  }

  setShelves(shelves: Partial<HomeLists>) {
    Object.assign(this, shelves)
    this.#markRecommendationsIfLate() // late offers of the week then stand further down, so that they move nothing
    this.notifyListeners()
  }

  setLowerHomeLoaded() {
    this.isLowerHomeLoaded = true
    this.#markRecommendationsIfLate()
    this.notifyListeners()
  }

  #markRecommendationsIfLate() {
    // `LowerHome` shows the store's shelves
    const areStoreShelvesVisible = this.#haveStoreShelvesComeFirst && this.isLowerHomeLoaded
    // the offers of the week stand above the store's shelves, so offers that came now would push down what the customer sees
    const areOffersMissing = !this.listOffersOfTheWeek.length
    if (areStoreShelvesVisible && areOffersMissing) this.areRecommendationsLate = true
  }

  /** Reports that a recommended product was tapped. */
  clickViewProductChaordic(trackingUrl: string | null) {
    if (trackingUrl) showcases.clickViewProductChaordic(trackingUrl)
  }

  /** From now on, reports each view of a product to the recommendation service. Returns a function that stops this. */
  reportProductViews() {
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

/** Also requests the recommendations if the preloading has failed. */
async function fetchRecommendationsUnlessPreloaded(preloading: ReturnType<typeof tryFetchRecommendations> | undefined) {
  const recommended = preloading && (await preloading)
  return recommended ?? tryFetchRecommendations()
}

async function fetchCustomerRecommendations(customerId: number) {
  const recommended = await tryFetchRecommendations(customerId)
  // At the start, only the saved id of the last customer is known. Perhaps they are no longer signed in, so wait for their
  // account before showing personal shelves.
  const customer = await scope.userController.waitForCustomer()
  return customer?.idClient === customerId ? recommended : undefined
}
