import { CustomFilterModel } from '#/search/models/CustomFilterModel'
import type { SellerModel } from '#/search/models/SellerModel'
import { searchSeller } from '#/search/repository/SearchRepository'
import { getSeller } from '#/search/repository/sellers'
import { FilteredProducts } from '../FilteredProducts'

/** Another shop that sells here, with its products. */
export class SellerController extends FilteredProducts {
  /** Undefined until it is known, null when there is no such shop. */
  seller?: SellerModel | null

  constructor(readonly sellerId: string) {
    super()
    void this.load()
  }

  /** The shop is asked for once, its products anew for each choice. */
  load = async () => {
    const { filterSelected } = this
    const answer = await this.loadFirstPage(async page => {
      if (!this.seller) {
        const { value, failure } = await getSeller(this.sellerId)
        if (failure) return { failure }
        this.seller = value
      }
      return this.seller ? searchSeller(filterSelected, this.seller.idSeller, page) : { value: null }
    }, filterSelected)
    // another shop is chosen elsewhere, and the express delivery can't be asked for here
    if (answer) this.filterResults = { ...answer.filter, sellers: [], deliveryExpress: [] }
    this.notifyListeners()
  }

  clearFilter = () => {
    this.filterSelected = CustomFilterModel.empty
    void this.load()
  }
}
