import { CustomFilterModel } from '#/search/models/CustomFilterModel'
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

  /** Loads the products for the current filter. The first time, it loads the seller too. */
  load = async () => {
    const { filterSelected } = this
    const firstPage = await this.loadFirstPage(page => this.#fetchPage(filterSelected, page), filterSelected)
    // all products are from this seller, and the service can't filter them by express delivery
    if (firstPage) this.filterResults = { ...firstPage.filter, sellers: [], deliveryExpress: [] }
    this.notifyListeners()
  }

  async #fetchPage(filter: CustomFilterModel, page: number) {
    if (!this.seller) {
      const { value, failure } = await getSeller(this.sellerId)
      if (failure) return { failure }
      this.seller = value
    }
    if (this.seller === null) return { value: null } // there is no such seller
    return searchSellerProducts(filter, this.seller.idSeller, page)
  }

  clearFilter = () => {
    this.filterSelected = CustomFilterModel.empty
    void this.load()
  }
}
