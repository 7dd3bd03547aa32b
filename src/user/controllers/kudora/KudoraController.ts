import { Loaded } from '#/core/Loaded'
import type { MyKudoraDataModel, PointsMovement } from '#/user/models/kudora/MyKudoraDataModel'
import { getMyPoints } from '#/user/repository/kudora'

const earned = [4, 5, 6, 7, 10, 11, 12]
const used = [2, 13]
const [cancelled, pending] = [3, 1]

const filters = {
  'Kudora Em Liberação': ({ operation, isReleased }: PointsMovement) => operation === pending && !isReleased,
  'Kudora Expirados/Cancelados': ({ operation, hasExpired }: PointsMovement) => hasExpired || operation === cancelled,
  'Kudora Ganhos': ({ operation }: PointsMovement) => earned.includes(operation),
  'Kudora Utilizados': ({ operation }: PointsMovement) => used.includes(operation),
  'Todos os Kudora': () => true,
}

export type KudoraFilter = keyof typeof filters
export const kudoraFilters = Object.keys(filters) as KudoraFilter[]

/** The statement of one customer's or company's points. */
export class KudoraController extends Loaded<MyKudoraDataModel> {
  currentFilter: KudoraFilter = 'Todos os Kudora'
  /** The movement whose details are shown. */
  opened?: PointsMovement

  constructor(code: number) {
    super(() => getMyPoints(code))
  }

  get movements() {
    return this.value?.extract.filter(filters[this.currentFilter]) ?? []
  }

  filter(filter: KudoraFilter) {
    this.currentFilter = filter
    this.opened = undefined
    this.notifyListeners()
  }

  toggle(movement: PointsMovement) {
    this.opened = this.opened === movement ? undefined : movement
    this.notifyListeners()
  }
}
