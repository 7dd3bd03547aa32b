import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { Failure, Result } from '#/core/models/Result'
import { ChangeNotifier, createNewestRequestTracker } from './ChangeNotifier'

export interface ProductPage<Product = ProductCardModel> {
  products: Product[]
  maxPages: number
}

/** Fetches one page of a list. `page` is 1 for the first one. The value is null if the list doesn't exist. */
export type FetchPage<Answer = ProductPage> = (page: number) => Promise<Result<Answer | null>>

/** A list of products that is loaded page by page. `PagedGrid` draws it, inside an `AsyncContent`. */
export abstract class PagedProducts<Product = ProductCardModel> extends ChangeNotifier {
  /** Undefined until the first list has arrived. Also undefined if the list for a new filter couldn't be loaded. */
  products?: Product[]
  /** The number of the last page that `products` contains. Also 1 before the first list has arrived. */
  page = 1
  maxPages = 1
  /** True while a new list is loading. The old list stays visible until the new one has arrived. */
  isLoading = false
  failure?: Failure
  loadingMore = false
  hasLoadMoreFailed = false
  /**
   * Increases when a new list replaces the old one, but not when `loadMore` adds a page. If it has changed during a request, the
   * loaded page belongs to the old list.
   */
  listNumber = 0

  #startRequest = createNewestRequestTracker()
  #fetchPage: FetchPage<ProductPage<Product>> | undefined
  #filter: unknown

  /** Loads the list again, with the filter and the sorting that the customer has chosen. */
  abstract load: () => Promise<unknown>

  get value() {
    return this.products
  }

  /**
   * Loads the first page of a list, shows it and returns it. If loading fails, the old list stays, but only if its `filter`,
   * which includes the sorting, is the same. Returns undefined if loading fails, if the list doesn't exist, or if meanwhile a
   * newer list has been requested or the page has closed.
   */
  protected async loadFirstPage<Answer extends ProductPage<Product>>(fetchPage: FetchPage<Answer>, filter?: unknown) {
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure } = await fetchPage(1)
    if (!isNewest() || this.isDisposed) return
    this.isLoading = false
    this.failure = failure
    const isOldListKept = !!failure && filter === this.#filter
    if (!isOldListKept) {
      this.#filter = filter
      this.products = failure ? undefined : (value?.products ?? [])
      this.maxPages = value?.maxPages ?? 1
      this.page = 1
      this.loadingMore = false
      this.hasLoadMoreFailed = false
      this.listNumber++
      this.#fetchPage = fetchPage
    }
    this.notifyListeners()
    return value ?? undefined
  }

  /** Adds the next page, unless a new list has replaced the old list before the page arrives. */
  loadMore = async () => {
    const { listNumber: listNumberAtStart, page } = this
    if (!this.#fetchPage) return // the first list hasn't arrived yet
    const isLastPage = page >= this.maxPages
    if (isLastPage || this.loadingMore) return
    this.loadingMore = true
    this.hasLoadMoreFailed = false
    this.notifyListeners()
    const { value: nextPage } = await this.#fetchPage(page + 1)
    // `listNumber` increases if a new list replaces this one while the next page is loading
    const isListReplaced = this.listNumber !== listNumberAtStart
    if (isListReplaced || this.isDisposed) return // the new list has already reset `loadingMore`
    this.loadingMore = false
    this.hasLoadMoreFailed = !nextPage
    if (nextPage) {
      this.page = page + 1
      this.products = [...(this.products ?? []), ...nextPage.products]
    }
    this.notifyListeners()
  }
}
