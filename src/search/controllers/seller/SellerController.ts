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
    // the second argument lets `loadFirstPage` keep the old products after a failure, unless the filter has changed
    const firstPage = await this.loadFirstPage(page => this.#loadSellerAndFetchProducts(filterSelected, page), filterSelected)
    // all products are from this seller, and the service can't filter them by express delivery
    if (firstPage) this.filterResults = { ...firstPage.filter, sellers: [], deliveryExpress: [] }
    this.notifyListeners()
  }

  async #loadSellerAndFetchProducts(filter: CustomFilterModel, page: number) {
    if (!this.seller) {
      const { value: seller, failure } = await getSeller(this.sellerId)
      if (failure) return { failure }
      this.seller = seller
    }
    if (!this.seller) return { value: null } // no seller has this id
    return searchSellerProducts(filter, this.seller.idSeller, page)
  }
}
