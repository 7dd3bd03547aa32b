import { Loader } from '#/core/Loader'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

export class StoresController extends Loader<StoreModel[]> {
  #tappedStore?: StoreModel

  constructor() {
    super(getAllStores)
  }

  /** The store that was tapped last. Before the first tap, the first store that has a position. */
  get selectedStore() {
    return this.#tappedStore ?? this.value?.find(({ position }) => position)
  }

  selectStore(store: StoreModel) {
    // The map only moves if it gets a new object. So a copy moves it back to this store, even if the customer tapped the same
    // store before and then dragged the map away.
    this.#tappedStore = { ...store }
    this.notifyListeners()
  }
}
