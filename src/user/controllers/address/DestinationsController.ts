import type { Found } from '#/core/models/Found'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { OwnList } from '#/user/controllers/OwnList'
import { type Outcome, settled } from '#/user/repository/outcome'

interface Kind<Place> {
  /** The list, as `settled` wants it named. */
  of: string
  reload: () => Promise<Found<Place[]>>
  /** Those of the customer who is signed in. */
  list: () => Place[]
  codeOf: (place: Place) => number
  askForMain: (code: number) => Promise<Outcome | undefined>
  /** For the customer, when another one stays the main one. */
  failure: string
}

/** Where a customer's orders can go: addresses, or companies. One of them is the main one. */
export class DestinationsController<Place extends { isMain: boolean }> extends OwnList<Place> {
  isChanging = false
  /** The one that is to become the main one. */
  chosen?: number

  constructor(readonly kind: Kind<Place>) {
    super(kind.reload, kind.list())
  }

  /** None for a second tap. */
  makeMain = (code: number) =>
    this.during('isChanging', async () => {
      const { of, reload, list, codeOf, askForMain, failure } = this.kind
      const isMeant = (place: Place) => codeOf(place) === code
      const notice = noticeForPresent()
      this.chosen = code
      const { isDone } = await settled({
        of,
        ask: () => askForMain(code),
        holds: async () => (await reload()).value?.some(place => isMeant(place) && place.isMain),
      })
      if (isDone && list().some(isMeant)) {
        for (const place of list()) place.isMain = isMeant(place)
        await reload()
      }
      this.chosen = undefined
      if (!isDone) notice(true, failure)
      return isDone
    })
}
