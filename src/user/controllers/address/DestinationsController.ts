import type { Result } from '#/core/models/Result'
import { PreloadedList } from '#/user/controllers/PreloadedList'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

interface DestinationsOptions<Place> {
  /** The queue for `sendAndVerify`: "addresses 1001". */
  queue: string
  reload: () => Promise<Result<Place[]>>
  /** Returns the list from the record of the customer who is signed in now. */
  getList: () => Place[]
  getCode: (place: Place) => number
  saveMain: (code: number) => Promise<Outcome | undefined>
  /** Tells the customer that the main one couldn't be changed. */
  failureText: string
}

/**
 * The list of places where a customer's orders can go: a person's addresses, or a buyer's companies. Orders go to the main one.
 */
export class DestinationsController<Place extends { isMain: boolean }> extends PreloadedList<Place> {
  isChanging = false
  /** The code of the place that is being made the main one. */
  pendingMain?: number

  constructor(readonly options: DestinationsOptions<Place>) {
    super(options.reload, options.getList())
  }

  /** Returns whether it worked, or undefined for a tap while another change is still running. */
  makeMain = (code: number) =>
    this.runWithFlag('isChanging', async () => {
      const { queue, reload, getList, getCode, saveMain, failureText } = this.options
      const isChosen = (place: Place) => getCode(place) === code
      const notice = prepareCustomerNotice()
      this.pendingMain = code
      const { isDone } = await sendAndVerify({
        queue,
        send: () => saveMain(code),
        isApplied: async () => (await reload()).value?.some(place => isChosen(place) && place.isMain),
      })
      // somebody else's list doesn't contain the place
      if (isDone && getList().some(isChosen)) {
        for (const place of getList()) place.isMain = isChosen(place)
        await reload()
      }
      this.pendingMain = undefined
      if (!isDone) notice(true, failureText)
      return isDone
    })
}
