import { Loader } from '#/core/Loader'
import type { StoreModel } from '#/stores/models/StoreModel'
import { getAllStores } from '#/stores/repository/stores'

/** The stores and the one that the map shows: at first the first whose place is known. */
export class StoresController extends Loader<StoreModel[]> {
  #selected?: StoreModel

  constructor() {
    super(getAllStores)
  }

  get selected() {
    return this.#selected ?? this.value?.find(({ position }) => position)
  }

  select(store: StoreModel) {
    // a new record each time: the map goes back to a store from which it was dragged away
    this.#selected = { ...store }
    this.notifyListeners()
  }
}
