import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { Failure, Result } from '#/core/models/Result'
import { ChangeNotifier, createNewestRequestTracker } from './ChangeNotifier'

export interface ProductPage<Product = ProductCardModel> {
  products: Product[]
  maxPages: number
}

/** Fetches one page of a list. The first page is 1. The value is null if the list doesn't exist. */
export type FetchPage<Answer = ProductPage> = (page: number) => Promise<Result<Answer | null>>

/** A list of products that is loaded page by page. `PagedGrid` draws it, inside an `AsyncContent`. */
export abstract class PagedProducts<Product = ProductCardModel> extends ChangeNotifier {
  /** Undefined until the first list has arrived, and after the list for a new filter could not be loaded. */
  products?: Product[]
  /** The number of the last page in `products`. */
  page = 1
  maxPages = 1
  /** True while a new list is loading. The old one stays until it arrives. */
  isLoading = false
  /** Why the last new list could not be loaded. */
  failure?: Failure
  /** True while the next page of this list is loading. */
  loadingMore = false
  hasLoadMoreFailed = false
  /** Increases with each new list. */
  listNumber = 0

  #startRequest = createNewestRequestTracker()
  #fetchPage: FetchPage<ProductPage<Product>> | undefined
  #filter: unknown

  /** Loads the list again, with the filter and the order that the customer has chosen. */
  abstract load: () => Promise<unknown>

  get value() {
    return this.products
  }

  /**
   * Replaces the list with a new one and returns its first page. `filter` is everything that the customer has chosen for it,
   * including the order. Returns undefined if loading fails, or if a newer list has been requested meanwhile.
   */
  protected async loadFirstPage<Answer extends ProductPage<Product>>(fetchPage: FetchPage<Answer>, filter?: unknown) {
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure } = await fetchPage(1)
    if (!isNewest() || this.isDisposed) return
    this.isLoading = false
    this.failure = failure
    const isOldListValid = filter === this.#filter
    // if loading fails, the old list stays, but only if it matches the current filter
    if (!failure || !isOldListValid) {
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

  /** Adds the next page. If a new list has replaced this one before the page arrives, the page is ignored. */
  loadMore = async () => {
    const { listNumber, page } = this
    if (!this.#fetchPage || this.loadingMore || page >= this.maxPages) return
    this.loadingMore = true
    this.hasLoadMoreFailed = false
    this.notifyListeners()
    const { value: nextPage } = await this.#fetchPage(page + 1)
    if (listNumber !== this.listNumber || this.isDisposed) return
    this.loadingMore = false
    this.hasLoadMoreFailed = !nextPage
    if (nextPage) {
      this.page = page + 1
      this.products = [...(this.products ?? []), ...nextPage.products]
    }
    this.notifyListeners()
  }
}
