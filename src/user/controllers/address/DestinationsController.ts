import type { Result } from '#/core/models/Result'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

interface DestinationsOptions<Place> {
  /** The list, as `sendAndVerify` wants it named. */
  queue: string
  reload: () => Promise<Result<Place[]>>
  /** Those of the customer who is signed in. */
  getList: () => Place[]
  getCode: (place: Place) => number
  saveMain: (code: number) => Promise<Outcome | undefined>
  /** For the customer, when another one stays the main one. */
  failureText: string
}

/** Where a customer's orders can go: addresses, or companies. One of them is the main one. */
export class DestinationsController<Place extends { isMain: boolean }> extends PreloadedList<Place> {
  isChanging = false
  /** The one that is to become the main one. */
  pendingMain?: number

  constructor(readonly options: DestinationsOptions<Place>) {
    super(options.reload, options.getList())
  }

  /** None for a second tap. */
  makeMain = (code: number) =>
    this.runWithFlag('isChanging', async () => {
      const { queue, reload, getList, getCode, saveMain, failureText } = this.options
      const isMeant = (place: Place) => getCode(place) === code
      const notice = noticeForCurrentCustomer()
      this.pendingMain = code
      const { isDone } = await sendAndVerify({
        queue,
        send: () => saveMain(code),
        isApplied: async () => (await reload()).value?.some(place => isMeant(place) && place.isMain),
      })
      if (isDone && getList().some(isMeant)) {
        for (const place of getList()) place.isMain = isMeant(place)
        await reload()
      }
      this.pendingMain = undefined
      if (!isDone) notice(true, failureText)
      return isDone
    })
}
