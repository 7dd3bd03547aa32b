import { Loaded } from '#/core/Loaded'
import type { Found } from '#/core/models/Found'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { type changeAddresses, notEmpty, type Outcome } from './listChanges'

interface Kind<Place> {
  reload: () => Promise<Found<Place[]>>
  /** Those of the customer who is signed in. */
  list: () => Place[]
  codeOf: (place: Place) => number
  change: typeof changeAddresses
  askForMain: (code: number) => Promise<Outcome | undefined>
  /** For the customer, when another one stays the main one. */
  failure: string
}

/** Where a customer's orders can go: addresses, or companies. One of them is the main one. */
export class DestinationsController<Place extends { isMain: boolean }> extends Loaded<Place[]> {
  isChanging = false
  /** The one that is to become the main one. */
  chosen?: number

  constructor(readonly kind: Kind<Place>) {
    super(kind.reload, notEmpty(kind.list()))
    if (this.value) void this.refresh()
  }

  refresh = () => this.kind.change.refresh()

  /** None for a second tap. */
  makeMain = (code: number) =>
    this.during('isChanging', async () => {
      const { list, codeOf, change, askForMain, failure } = this.kind
      const find = () => list().find(place => codeOf(place) === code)
      const notice = noticeForPresent()
      this.chosen = code
      const outcome = await change({
        ask: () => askForMain(code),
        isMade: () => !!find()?.isMain,
        apply: () => {
          if (find()) for (const place of list()) place.isMain = codeOf(place) === code
        },
      })
      this.chosen = undefined
      const isDone = !!outcome?.response
      if (!isDone) notice(true, failure)
      return isDone
    })
}
