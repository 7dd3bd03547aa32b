import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { Failure, Result } from '#/core/models/Result'
import { ChangeNotifier, trackNewestRequest } from './ChangeNotifier'

export interface ProductPage<Product = ProductCardModel> {
  products: Product[]
  maxPages: number
}

/** Asks for one page of a list, the first is 1; null when there is no such list. */
export type FetchPage<Answer = ProductPage> = (page: number) => Promise<Result<Answer | null>>

/** A list of products that arrives page by page: what a `PagedGrid` shows, in an `AsyncContent`. */
export abstract class PagedProducts<Product = ProductCardModel> extends ChangeNotifier {
  /** None until the first answer. */
  products?: Product[]
  /** The last page that is in `products`. */
  page = 1
  maxPages = 1
  /** A new list is on its way; the one before stays until then. */
  isLoading = false
  /** Why the newest list could not be had. */
  failure?: Failure
  /** The next page is on its way. */
  loadingMore = false
  hasFailedMore = false
  /** Tells one list from the next. */
  listNumber = 0

  #startRequest = trackNewestRequest()
  #fetchPage: FetchPage<ProductPage<Product>> | undefined
  #choice: unknown

  /** Asks for the list as the customer wants it now. */
  abstract load: () => Promise<unknown>

  get value() {
    return this.products
  }

  /**
   * Begins a new list. Gives the answer to its first page, unless a newer list has been asked for meanwhile.
   * `choice` is what the customer has ordered and narrowed it by.
   */
  protected async loadFirstPage<Answer extends ProductPage<Product>>(fetchPage: FetchPage<Answer>, choice?: unknown) {
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure } = await fetchPage(1)
    if (!isNewest() || this.isDisposed) return
    this.isLoading = false
    this.failure = failure
    // what fails leaves the list before, unless that is no answer to the new choice
    if (!failure || choice !== this.#choice) {
      this.#choice = choice
      this.products = failure ? undefined : (value?.products ?? [])
      this.maxPages = value?.maxPages ?? 1
      this.page = 1
      this.loadingMore = false
      this.hasFailedMore = false
      this.listNumber++
      this.#fetchPage = fetchPage
    }
    this.notifyListeners()
    return value ?? undefined
  }

  /** Adds the next page, asked for like the first one. The list may have changed before it arrives: then it is dropped. */
  loadMore = async () => {
    const { listNumber, page } = this
    if (!this.#fetchPage || this.loadingMore || page >= this.maxPages) return
    this.loadingMore = true
    this.hasFailedMore = false
    this.notifyListeners()
    const { value: next } = await this.#fetchPage(page + 1)
    if (listNumber !== this.listNumber || this.isDisposed) return
    this.loadingMore = false
    this.hasFailedMore = !next
    if (next) {
      this.page = page + 1
      this.products = [...(this.products ?? []), ...next.products]
    }
    this.notifyListeners()
  }
}
