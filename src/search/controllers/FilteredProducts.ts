import { PagedProducts } from '#/core/PagedProducts'
import { CustomFilterModel, type FilterChange } from '#/search/models/CustomFilterModel'

/** Products that were searched for, and the panel that orders and narrows them. */
export abstract class FilteredProducts extends PagedProducts {
  showFilterWidget = false
  filterResults = CustomFilterModel.empty
  filterSelected = CustomFilterModel.empty

  get filterApplied() {
    const { empty, toQuery } = CustomFilterModel
    return this.filterSelected.sortBy !== empty.sortBy || !!toQuery(this.filterSelected)
  }

  changeFilter = (change: FilterChange) => {
    this.filterSelected = CustomFilterModel.withChange(this.filterSelected, change)
    void this.load()
  }

  updateShowFilterWidget = (isShown: boolean) => {
    this.showFilterWidget = isShown
    this.notifyListeners()
  }
}
