import { PagedProducts } from '#/core/PagedProducts'
import { CustomFilterModel, type FilterChange } from '#/search/models/CustomFilterModel'

/** A list of products from the search service, with the panel that sorts and filters it. */
export abstract class FilteredProducts extends PagedProducts {
  showFilterWidget = false
  filterResults = CustomFilterModel.empty
  filterSelected = CustomFilterModel.empty

  get filterApplied() {
    const isSorted = this.filterSelected.sortBy !== CustomFilterModel.empty.sortBy
    return isSorted || CustomFilterModel.toFacetParameters(this.filterSelected).length > 0
  }

  changeFilter = (change: FilterChange) => {
    this.filterSelected = CustomFilterModel.applyChange(this.filterSelected, change)
    void this.load()
  }

  /** Resets the filter, but doesn't load the products again. */
  clearFilter = () => {
    this.filterSelected = CustomFilterModel.empty
    this.notifyListeners()
  }

  clearFilterAndLoad = () => {
    this.clearFilter()
    return this.load()
  }

  updateShowFilterWidget = (isShown: boolean) => {
    this.showFilterWidget = isShown
    this.notifyListeners()
  }
}
