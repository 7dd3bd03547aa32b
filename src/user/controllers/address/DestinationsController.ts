import type { DataLoader } from '#/user/controllers/customerLoaders'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

interface DestinationsOptions<Place> {
  /** The queue for `sendAndVerify`: the kind of place and the customer's code, for example "addresses 1001". */
  queue: string
  reload: DataLoader<Place[]>
  /** Returns the list from the record of the customer who is signed in now. */
  getList: () => Place[]
  getCode: (place: Place) => number
  saveMain: (code: number) => Promise<Outcome | undefined>
  failureText: string
}

/**
 * The places where a customer's orders can go: a private customer's addresses, or the companies for which a business customer
 * orders. Orders go to the main one.
 */
export class DestinationsController<Place extends { isMain: boolean }> extends PreloadedList<Place> {
  isChanging = false
  /** The code of the place that is being made the main one. */
  pendingMain?: number

  constructor(readonly options: DestinationsOptions<Place>) {
    super(options.reload, options.getList())
  }

  /** Returns true if the place is the main one now, and undefined if another change was still running: then nothing was sent. */
  makePlaceMain = (code: number) =>
    this.runWithFlag('isChanging', async () => {
      const notice = prepareCustomerNotice()
      this.pendingMain = code
      const isDone = await this.#saveMainPlace(code)
      if (isDone) this.#markAsMainAndReload(code)
      this.pendingMain = undefined
      if (!isDone) notice.showError(this.options.failureText)
      return isDone
    })

  #markAsMainAndReload(code: number) {
    const { reload, getList, getCode } = this.options
    const isChosen = (place: Place) => getCode(place) === code
    const places = getList()
    // if somebody else has signed in meanwhile, these are their places, and the chosen one isn't among them
    if (!places.some(isChosen)) return
    // show the change even if `reload` fails
    for (const place of places) place.isMain = isChosen(place)
    // put it first already now, so that its card doesn't move when the new list arrives
    places.sort((a, b) => Number(b.isMain) - Number(a.isMain))
    void reload.reloadAfterChange(newPlaces => newPlaces.some(place => isChosen(place) && place.isMain), { isCopyUpdated: true })
  }

  async #saveMainPlace(code: number) {
    const { queue, reload, getCode, saveMain } = this.options
    const { isDone } = await sendAndVerify({
      queue,
      send: () => saveMain(code),
      isApplied: async () => {
        const { value: places } = await reload()
        return places?.some(place => getCode(place) === code && place.isMain)
      },
    })
    return isDone
  }
}
