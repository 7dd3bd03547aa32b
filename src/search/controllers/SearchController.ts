import { scope } from '#/appConfig/scope'
import { trackNewestRequest } from '#/core/ChangeNotifier'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { Failure, Result } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { searchChaordics } from '#/core/repository/Chaordics'
import { analytics } from '#/platform/analytics'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { wait } from '#/platform/wait'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { Pages } from '#/routes/pages'
import { pop, push, stack, updateParams } from '#/routes/stack'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'
import * as SearchRepository from '#/search/repository/SearchRepository'
import { FilteredProducts } from './FilteredProducts'
import { type PageRedirect, readRedirect, type SearchQuery } from './redirects'

const maxRedirects = 5
/** Milliseconds that a brand's products wait at most for the banner above them. */
const maxBannerWait = 500

/** One search page: what is typed, what is suggested for it, and the products found. */
export class SearchController extends FilteredProducts {
  /** In the search field. */
  text = ''
  suggestions: string[] = []
  popularSearches: string[] = []
  loadingPopular = false
  /** Why they can't be had. */
  popularFailure?: Failure

  /** Results or suggestions. */
  showResults = false
  /** What the results answer; none while there are none. */
  query: SearchQuery | undefined
  /** Over a brand's products: undefined while it is on its way, empty where there is none. */
  bannerUrl: string | undefined = ''
  /** The banner is there, or would keep the products waiting for too long. */
  #bannerOrTimeout: Promise<unknown> | undefined

  #startTextRequest = trackNewestRequest()
  #pageId = stack.top?.id

  constructor(
    readonly params: Pages['SearchPage'],
    /** Puts the focus into the search field. */
    readonly requestFocus = () => {},
  ) {
    super()
    const { brand, hotSite, text = brand } = params
    if (hotSite) this.#startSearch({ mode: 'hotSite', text: hotSite })
    else if (text) this.#startSearch({ mode: 'text', text })
    if (brand) this.#bannerOrTimeout = Promise.race([this.#fetchBanner(brand), wait(maxBannerWait)])
    if (!hotSite) void this.fetchPopularSearches()
  }

  fetchPopularSearches = () =>
    this.runWithFlag('loadingPopular', async () => {
      const { value, failure } = await SearchRepository.popularSearches()
      this.popularSearches = value ?? this.popularSearches
      this.popularFailure = failure
    })

  /** Asks for suggestions with every key. */
  changeText = async (text: string) => {
    this.text = text
    const isNewest = this.#startTextRequest()
    const isEmpty = !text.trim()
    if (isEmpty) this.suggestions = []
    this.notifyListeners()
    if (isEmpty) return
    const { value: suggestions } = await SearchRepository.autocompleteSuggestions(text)
    if (!isNewest()) return
    this.suggestions = suggestions ?? []
    this.notifyListeners()
    // the service is back
    if (suggestions && this.popularFailure) void this.fetchPopularSearches()
  }

  /** The customer went into the search field. */
  showSuggestions = () => {
    this.showResults = false
    if (!this.popularSearches.length) void this.fetchPopularSearches()
    this.changeText(this.text)
  }

  callShowResults = (text = this.text) => {
    if (!text.trim()) return
    analytics.logEvent('search', { search_term: text })
    this.clearFilter()
    updateParams('SearchPage', { text: text.trim() })
    this.#startSearch({ mode: 'text', text: text.trim() })
  }

  #startSearch(query: SearchQuery) {
    this.query = query
    this.#switchToResults(query)
    void this.load()
  }

  #switchToResults(query: SearchQuery) {
    this.text = query.mode === 'hotSite' ? '' : query.text
    this.showResults = true
  }

  /** Loads the first page for the query and the filter as they stand. */
  load = async () => {
    const { query, filterSelected } = this
    if (!query) return
    const answer = await this.loadFirstPage(async page => {
      const answer = await this.#fetchPage(query, filterSelected, page)
      if (page === 1 && !answer.failure) trackSearch(query, answer.value)
      await this.#bannerOrTimeout
      return answer
    })
    if (!answer) return
    if (answer.redirect) return this.#openPage(answer.redirect)
    // a hot site can't be asked for the express delivery
    this.filterResults = query.mode === 'hotSite' ? { ...answer.filter, deliveryExpress: [] } : answer.filter
    // a redirect may have changed the query
    if (this.showResults) this.#switchToResults(query)
    this.notifyListeners()
  }

  /** One page of the answer. Keeps to the query that a redirect of the service leads to. */
  async #fetchPage(query: SearchQuery, filter: CustomFilterModel, page: number): Promise<Result<SearchResult | null>> {
    for (let redirects = 0; redirects <= maxRedirects; redirects++) {
      const { value: answer, failure } = await fetchResult(query, filter, page)
      if (failure) {
        const isAwaited = query === this.query && !this.isDisposed
        if (isAwaited && failure.reason === 'offline') OurSnackbar.snackBarOf(true, 'Sem internet, por favor verifique!')
        return { failure }
      }
      if (!answer || !('link' in answer)) return { value: answer }
      const target = readRedirect(answer.link, query)
      if (!target) break
      if ('page' in target) return { value: { products: [], maxPages: 1, filter, redirect: target } }
      Object.assign(query, target)
    }
    return { value: null }
  }

  /** The search led to a page of its own. Behind it stands an empty search. */
  async #openPage({ page, params }: PageRedirect) {
    // the customer may have given up the search, or gone elsewhere
    const isAwaited = this.showResults && stack.top?.id === this.#pageId
    this.query = undefined
    this.showResults = false
    this.notifyListeners()
    if (!isAwaited) return
    updateParams('SearchPage', {})
    if (page === 'SubCategoriePage') {
      // the way back leads to the other categories
      void scope.navigatorState.changeTab(Tab.categories, 'CategoriesPage', {}, { force: true })
      return void push(page, params)
    }
    await push(page, params)
    this.changeText('')
    this.requestFocus()
  }

  async #fetchBanner(brand: string) {
    // only brands written in capitals have one
    if (brand !== brand.toUpperCase()) return
    this.bannerUrl = undefined
    this.bannerUrl = await SearchRepository.getBannerBrand(brand).catch(() => '')
    this.notifyListeners()
  }

  /** Doesn't load anything by itself. */
  clearFilter = () => {
    this.filterSelected = CustomFilterModel.empty
    this.notifyListeners()
  }

  get hasProducts() {
    return !this.failure && !!this.products?.length
  }

  /** The cross beside the search field: first an empty search, then out of the page. */
  closeSearch = () => {
    const { brand, hotSite } = this.params
    if (brand || hotSite || (!this.showResults && !this.text)) return pop()
    updateParams('SearchPage', {})
    this.query = undefined
    this.showResults = false
    this.changeText('')
    this.requestFocus()
  }

  /** From a text that was begun over results the way back leads to them. True when it did. */
  returnToResults = () => {
    if (this.showResults || !this.query) return false
    this.#switchToResults(this.query)
    this.notifyListeners()
    return true
  }
}

interface SearchResult {
  products: ProductCardModel[]
  maxPages: number
  filter: CustomFilterModel
  searchId?: string
  /** The service knows a better place than a list. */
  redirect?: PageRedirect
}

async function fetchResult(query: SearchQuery, filter: CustomFilterModel, page: number) {
  const { mode, text } = query
  if (mode !== 'hotSite') return SearchRepository.searchProducts(filter, page, mode === 'brand', text)
  const answer = await SearchRepository.searchHotSite(filter, text, page)
  if (answer.value || answer.failure || !/[-/]/.test(text)) return answer
  // the service knows some by their titles
  query.text = text.replace(/[-/]/g, ' ')
  return SearchRepository.searchHotSite(filter, query.text, page)
}

/** The recommendations learn from every typed search, also from one that finds nothing or leads to another page. */
function trackSearch({ mode, text }: SearchQuery, answer: SearchResult | null) {
  const { products = [], searchId = '0', redirect } = answer ?? {}
  if (answer && !redirect)
    MixpanelManager.track('view_search_results', { 'Termo buscado': text, items: products.map(each => each.mixpanelObject) })
  if (mode === 'hotSite') return
  const items = products.flatMap(({ idSku, code }) => (idSku ? { sku: idSku, pid: String(code) } : []))
  void searchChaordics(items, text, searchId)
}
