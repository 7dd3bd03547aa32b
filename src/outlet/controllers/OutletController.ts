import { PagedProducts } from '#/core/PagedProducts'
import type { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { fetchProducts, type OutletSortOrder } from '#/outlet/repository/OutletRepository'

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
    // the second argument lets `loadFirstPage` keep the old products after a failure, unless the sorting has changed
    const firstPage = await this.loadFirstPage(page => fetchProducts(orderBy, page), orderBy)
    if (!firstPage) return // loading has failed, or a newer list is loading
    this.pageSize = firstPage.pageSize
    this.notifyListeners()
  }

  /** Updates the list when the customer returns to it, because offers may have ended. If that fails, the old list stays. */
  reloadShownPages = async () => {
    if (this.isLoading) return
    const isListShown = !this.failure && !!this.products?.length
    if (!isListShown) return this.load()
    const { orderBy, listNumber, page: lastPage } = this
    const pages = await fetchFirstPages(orderBy, lastPage)
    // meanwhile, the customer may have changed the sorting or loaded more products
    const hasListChanged = this.listNumber !== listNumber || this.page !== lastPage
    if (!pages || hasListChanged) return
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

/** Returns undefined if one of the pages can't be loaded. */
async function fetchFirstPages(orderBy: OutletSortOrder, lastPage: number) {
  const requests = []
  for (let page = 1; page <= lastPage; page++) requests.push(fetchProducts(orderBy, page))
  const answers = await Promise.all(requests)
  const hasFailed = answers.some(({ failure }) => failure)
  return hasFailed ? undefined : answers.map(({ value }) => value!)
}
