import { Loader } from '#/core/Loader'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

/** Loads the stores. The map shows the `selectedStore`. */
export class StoresController extends Loader<StoreModel[]> {
  #tappedStore?: StoreModel

  constructor() {
    super(getAllStores)
  }

  /** Before the first tap, this is the first store with a known position. */
  get selectedStore() {
    return this.#tappedStore ?? this.value?.find(({ position }) => position)
  }

  selectStore(store: StoreModel) {
    // a copy, because the map moves only to another object: the customer may have dragged it away from this store
    this.#tappedStore = { ...store }
    this.notifyListeners()
  }
}
