import { PagedProducts } from '#/core/PagedProducts'
import type { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { fetchProducts, type OutletOrder } from '#/outlet/repository/OutletRepository'

/** The offers of the outlet, in the order that the customer chose. */
export class OutletController extends PagedProducts<ProductOutletModel> {
  orderBy: OutletOrder = ''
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

  /** What has been sold or has ended meanwhile; the customer keeps their place in the list. */
  reloadProducts = async () => {
    const { orderBy, listNumber, page } = this
    if (this.isLoading) return
    if (this.failure || !this.products?.length) return this.load()
    const answers = await Promise.all(Array.from({ length: page }, (_, index) => fetchProducts(orderBy, index + 1)))
    const pages = answers.flatMap(({ value }) => value ?? [])
    if (pages.length < page || listNumber !== this.listNumber || page !== this.page) return
    this.products = pages.flatMap(({ products }) => products)
    this.maxPages = pages[0]!.maxPages
    this.notifyListeners()
  }

  changeOrder(orderBy: OutletOrder) {
    this.orderBy = orderBy
    void this.load()
  }

  changeShowFilters(showFilters: boolean) {
    this.showFilters = showFilters
    this.notifyListeners()
  }
}
