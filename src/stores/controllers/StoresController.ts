import { Loader } from '#/core/Loader'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

/** Loads the stores and knows which one the map shows: at first the first store that has a position. */
export class StoresController extends Loader<StoreModel[]> {
  #tappedStore?: StoreModel

  constructor() {
    super(getAllStores)
  }

  get selectedStore() {
    return this.#tappedStore ?? this.value?.find(({ position }) => position)
  }

  selectStore(store: StoreModel) {
    // always a new object, so that the map also moves back if the customer dragged it away from this store
    this.#tappedStore = { ...store }
    this.notifyListeners()
  }
}
