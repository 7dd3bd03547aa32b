import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { NoConnection } from '#/core/repository/http'
import { NoInternetException } from '#/core/utils/exceptions'
import { ChangeNotifier, newestOnly } from './ChangeNotifier'

export interface ProductPage<Product = ProductCardModel> {
  products: Product[]
  maxPages: number
}

/** Asks for one page of a list, the first is 1; none when the service has no answer. */
export type FetchPage<Answer = ProductPage> = (page: number) => Promise<Answer | undefined>

/** A list of products that arrives page by page: what a `PagedGrid` shows. */
export class PagedProducts<Product = ProductCardModel> extends ChangeNotifier {
  /** None when the service had no answer to the last question. */
  products: Product[] | undefined = []
  /** The last page that is in `products`. */
  page = 1
  maxPages = 1
  /** A new list is on its way; the one before stays until then. */
  isLoading = false
  /** Why the newest list could not be had, in words for the customer; empty when it could. */
  failure = ''
  /** The next page is on its way. */
  loadingMore = false
  hasFailedMore = false
  /** Tells one list from the next. */
  listNumber = 0

  #newest = newestOnly()
  #fetchPage: FetchPage<ProductPage<Product>> | undefined

  /** Begins a new list. Gives the answer to its first page, unless a newer list has been asked for meanwhile. */
  async load<Answer extends ProductPage<Product>>(fetchPage: FetchPage<Answer>): Promise<Answer | undefined> {
    const isNewest = this.#newest()
    this.isLoading = true
    this.notifyListeners()
    try {
      const answer = await fetchPage(1)
      if (!isNewest() || this.isDisposed) return
      this.products = answer?.products
      this.maxPages = answer?.maxPages ?? 1
      this.page = 1
      this.failure = ''
      this.loadingMore = false
      this.hasFailedMore = false
      this.listNumber++
      this.#fetchPage = fetchPage
      return answer
    } catch (error) {
      if (isNewest()) this.failure = reason(error)
    } finally {
      if (isNewest()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  /** Adds the next page, asked for like the first one. The list may have changed before it arrives: then it is dropped. */
  loadMore = async () => {
    const { listNumber, page } = this
    if (!this.products || this.loadingMore || page >= this.maxPages) return
    this.loadingMore = true
    this.hasFailedMore = false
    this.notifyListeners()
    const next = await this.#fetchPage?.(page + 1).catch(() => undefined)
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

function reason(error: unknown) {
  if (error instanceof NoInternetException) return error.message
  if (error instanceof NoConnection) return 'Sem internet'
  return 'Não foi possível carregar os produtos'
}
