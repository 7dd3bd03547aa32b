import { PagedProducts } from '#/core/PagedProducts'
import type { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { fetchProducts, type OutletSortOrder } from '#/outlet/repository/OutletRepository'

/** The offers of the outlet, sorted as the customer has chosen. */
export class OutletController extends PagedProducts<ProductOutletModel> {
  orderBy: OutletSortOrder = ''
  pageSize = 0
  showFilters = false

  constructor() {
    super()
    void this.load()
  }

  load = async () => {
    const { orderBy } = this
    const answer = await this.loadFirstPage(page => fetchProducts(orderBy, page), orderBy)
    if (!answer) return
    this.pageSize = answer.pageSize
    this.notifyListeners()
  }

  /**
   * Loads all shown pages again when the customer returns to the outlet, because offers may have ended or been sold. They keep
   * their place in the list. If a page can't be loaded, the old list stays.
   */
  reloadShownPages = async () => {
    const { orderBy, listNumber, page } = this
    if (this.isLoading) return
    if (this.failure || !this.products?.length) return this.load()
    const answers = await Promise.all(Array.from({ length: page }, (_, index) => fetchProducts(orderBy, index + 1)))
    const pages = answers.flatMap(({ value }) => value ?? [])
    const hasFailed = pages.length < page
    const hasListChanged = listNumber !== this.listNumber || page !== this.page
    if (hasFailed || hasListChanged) return
    this.products = pages.flatMap(({ products }) => products)
    this.maxPages = pages[0]!.maxPages
    this.notifyListeners()
  }

  changeSortOrder(orderBy: OutletSortOrder) {
    this.orderBy = orderBy
    void this.load()
  }

  changeShowFilters(showFilters: boolean) {
    this.showFilters = showFilters
    this.notifyListeners()
  }
}
