import { Loader } from '#/core/Loader'
import type { MyKudoraDataModel, PointsMovement } from '#/user/models/kudora/MyKudoraDataModel'
import { getMyPoints } from '#/user/repository/kudora'

// The service's codes for what has happened to points. All codes in the first list mean "earned", and those in the second "used".
const earnedOperations = [4, 5, 6, 7, 10, 11, 12]
const usedOperations = [2, 13]
const pendingOperation = 1
const cancelledOperation = 3

const filters = {
  'Kudora Em Liberação': ({ operation, isReleased }: PointsMovement) => operation === pendingOperation && !isReleased,
  'Kudora Expirados/Cancelados': ({ operation, hasExpired }: PointsMovement) => hasExpired || operation === cancelledOperation,
  'Kudora Ganhos': ({ operation }: PointsMovement) => earnedOperations.includes(operation),
  'Kudora Utilizados': ({ operation }: PointsMovement) => usedOperations.includes(operation),
  'Todos os Kudora': () => true,
}

export type KudoraFilter = keyof typeof filters
export const kudoraFilters = Object.keys(filters) as KudoraFilter[]

/** Shows which loyalty points a customer or a company has earned, used or lost. A filter chooses which of these are shown. */
export class KudoraController extends Loader<MyKudoraDataModel> {
  currentFilter: KudoraFilter = 'Todos os Kudora'
  openedMovement?: PointsMovement

  constructor(code: number) {
    super(() => getMyPoints(code))
  }

  get movements() {
    return this.value?.extract.filter(filters[this.currentFilter]) ?? []
  }

  setFilter(filter: KudoraFilter) {
    this.currentFilter = filter
    this.openedMovement = undefined
    this.notifyListeners()
  }

  toggleMovementDetails(movement: PointsMovement) {
    this.openedMovement = this.openedMovement === movement ? undefined : movement
    this.notifyListeners()
  }
}
