import { Loader } from '#/core/Loader'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

/** Loads the stores and knows which one the map shows: at first the first store that has a position. */
export class StoresController extends Loader<StoreModel[]> {
  #selected?: StoreModel

  constructor() {
    super(getAllStores)
  }

  get selected() {
    return this.#selected ?? this.value?.find(({ position }) => position)
  }

  select(store: StoreModel) {
    // always a new object, so that the map also moves back if the customer dragged it away from this store
    this.#selected = { ...store }
    this.notifyListeners()
  }
}
