import type { CustomFilterModel } from '#/search/models/CustomFilterModel'
import type { SellerModel } from '#/search/models/SellerModel'
import { searchSellerProducts } from '#/search/repository/SearchRepository'
import { getSeller } from '#/search/repository/sellers'
import { FilteredProducts } from '../FilteredProducts'

export class SellerController extends FilteredProducts {
  /** Undefined until it has loaded, null if there is no such seller. */
  seller?: SellerModel | null

  constructor(readonly sellerId: string) {
    super()
    void this.load()
  }

  load = async () => {
    const { filterSelected } = this
    const fetchPage = (page: number) => this.#loadSellerAndFetchProducts(filterSelected, page)
    // the second argument lets `loadFirstPage` keep the old products after a failure, unless the filter has changed
    const firstPage = await this.loadFirstPage(fetchPage, filterSelected)
    // don't offer to filter by seller, because all products on this page are from the same seller
    if (firstPage) this.filterResults = { ...firstPage.filter, sellers: [] }
    this.notifyListeners()
  }

  async #loadSellerAndFetchProducts(filter: CustomFilterModel, page: number) {
    const { value: seller, failure } = this.seller ? { value: this.seller } : await getSeller(this.sellerId)
    if (failure) return { failure }
    this.seller = seller
    if (!seller) return { value: null } // no seller has this id
    return searchSellerProducts(filter, seller.idSeller, page)
  }
}
