import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

/** The stores and the one that the map shows: at first the first whose place is known. */
export class StoresController extends ChangeNotifier {
  stores: StoreModel[] = []
  selected?: StoreModel
  isLoading = false
  hasFailed = false

  constructor() {
    super()
    void this.fetchStores()
  }

  fetchStores = () =>
    this.during('isLoading', async () => {
      const stores = await getAllStores()
      this.hasFailed = !stores
      if (!stores) return
      this.stores = stores
      this.selected = stores.find(({ position }) => position)
    })

  select(store: StoreModel) {
    // a new record each time: the map goes back to a store from which it was dragged away
    this.selected = { ...store }
    this.notifyListeners()
  }
}
