import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import type { Failure, Found } from '#/core/models/Found'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { searchChaordics } from '#/core/repository/Chaordics'
import { analytics } from '#/platform/analytics'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { wait } from '#/platform/wait'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { Pages } from '#/routes/pages'
import { keepParams, pop, push, stack } from '#/routes/stack'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'
import * as SearchRepository from '#/search/repository/SearchRepository'
import { FilteredProducts } from './FilteredProducts'
import { type Place, type Question, readRedirect } from './redirects'

const mostRedirects = 5
/** Milliseconds that a brand's products wait at most for the banner above them. */
const bannerPatience = 500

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
  question: Question | undefined
  /** Over a brand's products: undefined while it is on its way, empty where there is none. */
  bannerUrl: string | undefined = ''
  /** The banner is there, or would keep the products waiting for too long. */
  #bannerOrPatience: Promise<unknown> | undefined

  #newestText = newestOnly()
  #pageId = stack.top?.id

  constructor(
    readonly opening: Pages['SearchPage'],
    /** Puts the focus into the search field. */
    readonly requestFocus = () => {},
  ) {
    super()
    const { brand, hotSite, text = brand } = opening
    if (hotSite) this.#search({ mode: 'hotSite', text: hotSite })
    else if (text) this.#search({ mode: 'text', text })
    if (brand) this.#bannerOrPatience = Promise.race([this.#fetchBanner(brand), wait(bannerPatience)])
    if (!hotSite) void this.fetchPopularSearches()
  }

  fetchPopularSearches = () =>
    this.during('loadingPopular', async () => {
      const { value, failure } = await SearchRepository.popularSearches()
      this.popularSearches = value ?? this.popularSearches
      this.popularFailure = failure
    })

  /** Asks for suggestions with every key. */
  changeText = async (text: string) => {
    this.text = text
    const isNewest = this.#newestText()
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
    keepParams('SearchPage', { text: text.trim() })
    this.#search({ mode: 'text', text: text.trim() })
  }

  #search(question: Question) {
    this.question = question
    this.#show(question)
    void this.load()
  }

  #show(question: Question) {
    this.text = question.mode === 'hotSite' ? '' : question.text
    this.showResults = true
  }

  /** Loads the first page for the question and the filter as they stand. */
  load = async () => {
    const { question, filterSelected } = this
    if (!question) return
    const answer = await this.begin(async page => {
      const answer = await this.#ask(question, filterSelected, page)
      if (page === 1 && !answer.failure) report(question, answer.value)
      await this.#bannerOrPatience
      return answer
    })
    if (!answer) return
    if (answer.place) return this.#open(answer.place)
    // a hot site can't be asked for the express delivery
    this.filterResults = question.mode === 'hotSite' ? { ...answer.filter, deliveryExpress: [] } : answer.filter
    // a redirect may have changed the question
    if (this.showResults) this.#show(question)
    this.notifyListeners()
  }

  /** One page of the answer. Keeps to the question that a redirect of the service leads to. */
  async #ask(question: Question, filter: CustomFilterModel, page: number): Promise<Found<SearchAnswer | null>> {
    for (let redirects = 0; redirects <= mostRedirects; redirects++) {
      const { value: answer, failure } = await fetchAnswer(question, filter, page)
      if (failure) {
        const isAwaited = question === this.question && !this.isDisposed
        if (isAwaited && failure.reason === 'offline') OurSnackbar.snackBarOf(true, 'Sem internet, por favor verifique!')
        return { failure }
      }
      if (!answer || !('link' in answer)) return { value: answer }
      const target = readRedirect(answer.link, question)
      if (!target) break
      if ('page' in target) return { value: { products: [], maxPages: 1, filter, place: target } }
      Object.assign(question, target)
    }
    return { value: null }
  }

  /** The search led to a page of its own. Behind it stands an empty search. */
  async #open({ page, params }: Place) {
    // the customer may have given up the search, or gone elsewhere
    const isAwaited = this.showResults && stack.top?.id === this.#pageId
    this.question = undefined
    this.showResults = false
    this.notifyListeners()
    if (!isAwaited) return
    keepParams('SearchPage', {})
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
  close = () => {
    const { brand, hotSite } = this.opening
    if (brand || hotSite || (!this.showResults && !this.text)) return pop()
    keepParams('SearchPage', {})
    this.question = undefined
    this.showResults = false
    this.changeText('')
    this.requestFocus()
  }

  /** From a text that was begun over results the way back leads to them. True when it did. */
  stepBack = () => {
    if (this.showResults || !this.question) return false
    this.#show(this.question)
    this.notifyListeners()
    return true
  }
}

interface SearchAnswer {
  products: ProductCardModel[]
  maxPages: number
  filter: CustomFilterModel
  searchId?: string
  /** The service knows a better place than a list. */
  place?: Place
}

async function fetchAnswer(question: Question, filter: CustomFilterModel, page: number) {
  const { mode, text } = question
  if (mode !== 'hotSite') return SearchRepository.searchProducts(filter, page, mode === 'brand', text)
  const answer = await SearchRepository.searchHotSite(filter, text, page)
  if (answer.value || answer.failure || !/[-/]/.test(text)) return answer
  // the service knows some by their titles
  question.text = text.replace(/[-/]/g, ' ')
  return SearchRepository.searchHotSite(filter, question.text, page)
}

/** The recommendations learn from every typed search, also from one that finds nothing or leads to another page. */
function report({ mode, text }: Question, answer: SearchAnswer | null) {
  const { products = [], searchId = '0', place } = answer ?? {}
  if (answer && !place)
    MixpanelManager.track('view_search_results', { 'Termo buscado': text, items: products.map(each => each.mixpanelObject) })
  if (mode === 'hotSite') return
  const items = products.flatMap(({ idSku, code }) => (idSku ? { sku: idSku, pid: String(code) } : []))
  void searchChaordics(items, text, searchId)
}
