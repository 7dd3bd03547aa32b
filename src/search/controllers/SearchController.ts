import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { Failure, Result } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import { searchChaordics as reportSearchToChaordics } from '#/core/repository/Chaordics'
import { analytics } from '#/platform/analytics'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { wait } from '#/platform/wait'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { Pages } from '#/routes/pages'
import { pop, push, replaceTopPageParams, stack } from '#/routes/stack'
import type { CustomFilterModel } from '#/search/models/CustomFilterModel'
import * as SearchRepository from '#/search/repository/SearchRepository'
import { FilteredProducts } from './FilteredProducts'
import { findRedirectTarget, type PageRedirect, type SearchQuery } from './redirects'

const maxRedirects = 5
/** How long a brand's products wait for the banner above them, in milliseconds. */
const maxBannerWait = 500

/** The state of one search page: the typed text, suggestions for it, and the products found. */
export class SearchController extends FilteredProducts {
  text = ''
  suggestions: string[] = []
  popularSearches: string[] = []
  loadingPopular = false
  popularFailure?: Failure

  /** True while the page shows results, false while it shows suggestions. */
  showResults = false
  /** The search whose results are shown or loading. Undefined if there is none. */
  query: SearchQuery | undefined
  /** The image above a brand's products. Undefined while it is loading, empty if there is none. */
  bannerUrl: string | undefined = ''
  #bannerOrTimeout: Promise<unknown> | undefined

  #startTextRequest = createNewestRequestTracker()
  #pageId = stack.top?.id

  constructor(
    readonly params: Pages['SearchPage'],
    readonly requestFocus = () => {}, // moves the focus to the search field
  ) {
    super()
    const { brand, hotSite, text = brand } = params
    if (hotSite) this.#startSearch({ mode: 'hotSite', text: hotSite })
    else if (text) this.#startSearch({ mode: 'text', text })
    if (brand) this.#bannerOrTimeout = Promise.race([this.#loadBanner(brand), wait(maxBannerWait)])
    if (!hotSite) void this.fetchPopularSearches()
  }

  fetchPopularSearches = () =>
    this.runWithFlag('loadingPopular', async () => {
      const { value, failure } = await SearchRepository.popularSearches()
      if (value) this.popularSearches = value
      this.popularFailure = failure
    })

  /** Runs at every keystroke. */
  setTextAndLoadSuggestions = (text: string) => {
    this.text = text
    this.showResults = false
    this.notifyListeners()
    return this.#loadSuggestions(text)
  }

  async #loadSuggestions(text: string) {
    const isNewest = this.#startTextRequest()
    const isBlank = !text.trim()
    if (isBlank) {
      this.suggestions = []
      return this.notifyListeners()
    }
    const { value: suggestions } = await SearchRepository.autocompleteSuggestions(text)
    if (!isNewest()) return
    this.suggestions = suggestions ?? []
    this.notifyListeners()
    const canRetryPopularSearches = suggestions && this.popularFailure // they come from the same service, which has just answered
    if (canRetryPopularSearches) void this.fetchPopularSearches()
  }

  /** Runs when the customer goes to the search field. */
  showSuggestions = () => {
    this.showResults = false
    this.notifyListeners()
    if (!this.popularSearches.length) void this.fetchPopularSearches()
    void this.#loadSuggestions(this.text)
  }

  /** Searches for a text, by default for the typed one. */
  callShowResults = (text = this.text) => {
    const trimmedText = text.trim()
    if (!trimmedText) return
    analytics.logEvent('search', { search_term: text }) // exactly as the customer has typed it
    this.clearFilter()
    replaceTopPageParams('SearchPage', { text: trimmedText })
    this.#startSearch({ mode: 'text', text: trimmedText })
  }

  #startSearch(query: SearchQuery) {
    this.query = query
    this.#switchToResults(query)
    void this.load()
  }

  #switchToResults(query: SearchQuery) {
    this.text = getFieldText(query)
    this.showResults = true
  }

  /** Loads the first results of the current search. */
  load = async () => {
    const { query, filterSelected } = this
    if (!query) return
    // if the service redirects to another search, `#fetchAndTrackPage` writes it into `query`, and the lines below use it
    const firstPage = await this.loadFirstPage(page => this.#fetchAndTrackPage(query, filterSelected, page))
    if (!firstPage) return
    if (firstPage.redirect) return this.#clearSearchAndOpenRedirect(firstPage.redirect)
    this.filterResults = firstPage.filter
    if (this.showResults) this.text = getFieldText(query)
    this.notifyListeners()
  }

  async #fetchAndTrackPage(query: SearchQuery, filter: CustomFilterModel, page: number) {
    const result = await this.#fetchPageWithRedirects(query, filter, page)
    const isNewSearch = page === 1
    if (isNewSearch && !result.failure) {
      trackShownResults(query, result.value)
      trackTypedSearch(query, result.value)
    }
    await this.#bannerOrTimeout // a banner that appears after the products would push them down
    return result
  }

  /**
   * Fetches a page of results. If the service redirects to another search, changes `query` to that search. The result's value is
   * null if nothing is found, for example after too many redirects.
   */
  async #fetchPageWithRedirects(
    query: SearchQuery,
    filter: CustomFilterModel,
    page: number,
  ): Promise<Result<SearchResult | null>> {
    for (let redirects = 0; redirects <= maxRedirects; redirects++) {
      const { value: answer, failure } = await fetchSearchPage(query, filter, page)
      if (failure) {
        this.#showNoticeIfOffline(query, failure)
        return { failure }
      }
      const isRedirect = answer !== null && 'link' in answer
      if (!isRedirect) return { value: answer }
      const target = findRedirectTarget(answer.link, query)
      if (!target) return { value: null }
      if ('page' in target) return { value: { products: [], maxPages: 1, filter, redirect: target } }
      Object.assign(query, target) // the next pages continue this search
    }
    return { value: null } // too many redirects
  }

  #showNoticeIfOffline(query: SearchQuery, { reason }: Failure) {
    const isCurrentSearch = query === this.query && !this.isDisposed
    if (isCurrentSearch && reason === 'offline') showError('Sem internet, por favor verifique!')
  }

  async #clearSearchAndOpenRedirect(redirect: PageRedirect) {
    // while the search was loading, the customer may have cleared it or left the page
    const isStillWaiting = this.showResults && stack.top?.id === this.#pageId
    this.#clearSearch()
    this.notifyListeners()
    if (isStillWaiting) await this.#openRedirect(redirect)
  }

  /** Opens a product on top of the search page, or a category in place of the search page. */
  async #openRedirect({ page, params }: PageRedirect) {
    deleteSavedSearch() // otherwise a reload of the app would search again, and lead to the same redirect
    if (page === 'SubCategoriePage') return openCategory(params) // this closes the search page
    await push('ProductDetailPage', params) // resolves when the customer comes back from the product
    this.#resetSearchField()
  }

  async #loadBanner(brand: string) {
    // Only brands have a banner. Some links pass an ordinary search text as `brand`, but a real brand's name is in capitals.
    const mayHaveBanner = brand === brand.toUpperCase()
    if (!mayHaveBanner) return
    this.bannerUrl = undefined // the page leaves space for the banner while it is loading
    this.bannerUrl = await SearchRepository.getBannerBrand(brand).catch(() => '') // if loading fails, there is no banner
    this.notifyListeners()
  }

  get hasProducts() {
    return !this.failure && !!this.products?.length
  }

  /** If false, the X beside the search field closes the page. */
  get canClearSearch() {
    const { brand, hotSite } = this.params
    if (brand || hotSite) return false // the page was opened only for these products
    return this.showResults || !!this.text
  }

  clearSearchOrClosePage = () => {
    if (!this.canClearSearch) return pop()
    deleteSavedSearch()
    this.#clearSearch()
    this.#resetSearchField()
  }

  #resetSearchField() {
    this.setTextAndLoadSuggestions('')
    this.requestFocus()
  }

  #clearSearch() {
    this.query = undefined
    this.showResults = false
  }

  /** Runs when the customer goes back. Returns false if there are no earlier results to show again: the page then closes. */
  returnToResults = () => {
    if (this.showResults || !this.query) return false // the page closes
    this.#switchToResults(this.query)
    this.notifyListeners()
    return true
  }
}

interface SearchResult {
  products: ProductCardModel[]
  maxPages: number
  filter: CustomFilterModel
  searchId?: string | null
  redirect?: PageRedirect
}

/** Returns the text for the search field. Empty for a hot site (a selection by the store), because nobody has typed its name. */
const getFieldText = ({ mode, text }: SearchQuery) => (mode === 'hotSite' ? '' : text)

/** Removes the search from the page's parameters, so that a reload of the app doesn't repeat it. */
const deleteSavedSearch = () => replaceTopPageParams('SearchPage', {})

/** Replaces all open pages with the list of categories, and opens a category on top. The back button then leads to the list. */
function openCategory(params: Pages['SubCategoriePage']) {
  // `force` replaces all pages, even if the list is already open. That happens at once, so don't wait for the promise.
  void scope.navigatorState.changeTab(Tab.categories, 'CategoriesPage', {}, { force: true })
  void push('SubCategoriePage', params)
}

async function fetchSearchPage(query: SearchQuery, filter: CustomFilterModel, page: number) {
  const { mode, text } = query
  if (mode === 'hotSite') return fetchHotSitePage(query, filter, page)
  return SearchRepository.searchProducts({ text, brandMode: mode === 'brand', filter, page })
}

async function fetchHotSitePage(query: SearchQuery, filter: CustomFilterModel, page: number) {
  const name = query.text // "dia-dos-pais" from the link
  const answer = await SearchRepository.searchHotSite(filter, name, page)
  const isUnknownName = answer.value === null
  if (!isUnknownName) return answer
  const title = name.replace(/[-/]/g, ' ') // "dia dos pais": the service may know the hot site by this title
  if (title === name) return answer
  query.text = title // the requests for the next pages then use the title at once
  return SearchRepository.searchHotSite(filter, title, page)
}

function trackShownResults({ text }: SearchQuery, answer: SearchResult | null) {
  const areResultsShown = answer !== null && !answer.redirect
  if (!areResultsShown) return
  const items = answer.products.map(product => product.mixpanelObject)
  MixpanelManager.track('view_search_results', { 'Termo buscado': text, items })
}

function trackTypedSearch({ mode, text }: SearchQuery, answer: SearchResult | null) {
  const isTypedSearch = mode !== 'hotSite' // the customer types texts and brands
  if (!isTypedSearch) return
  const products = answer?.products ?? []
  const items = products.flatMap(({ idSku, code }) => (idSku ? [{ sku: idSku, pid: String(code) }] : []))
  // tell the recommendation service about every typed search, even if the search finds nothing or opens another page
  void reportSearchToChaordics(items, text, answer?.searchId ?? '0')
}
