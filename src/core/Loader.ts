import type { Failure, Result } from '#/core/models/Result'
import { diagnoseError } from '#/core/repository/http'
import { ChangeNotifier, createNewestRequestTracker } from './ChangeNotifier'

/**
 * Loads the value that a page shows: `useController(() => new Loader(() => getMyOrdersDetail(customer, orderId)))`.
 * `AsyncContent` draws the value. The first load begins when the loader is created, unless it gets an `initialValue`. If a later
 * load fails, the old value stays. A controller that can do more than load a value extends this class.
 */
export class Loader<T> extends ChangeNotifier {
  /** Undefined until the first load has succeeded, unless there is an `initialValue`. */
  value?: T
  isLoading = false
  /** Why the last load failed; undefined if it succeeded. */
  failure?: Failure
  #startRequest = createNewestRequestTracker()

  constructor(
    readonly fetchValue: () => Promise<Result<T>>,
    initialValue?: T,
  ) {
    super()
    this.value = initialValue
    if (initialValue === undefined) void this.load()
  }

  /** Loads the value again. If several loads overlap, only the newest counts, because it includes the latest changes. */
  load = () => this.#load({ isRefresh: false })

  /**
   * Loads the value again when the customer comes back from another app. After a failure or a 404, the old value stays
   * without an error message: a gateway also sends a 404 while the service is down.
   */
  refresh = () => this.#load({ isRefresh: true })

  async #load({ isRefresh }: { isRefresh: boolean }) {
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure, isNotFound } = await this.fetchValue().catch(toFailedResult)
    if (!isNewest()) return
    this.isLoading = false
    const keepsOldValue = isRefresh && this.value !== undefined && (failure || isNotFound)
    if (!keepsOldValue) {
      this.failure = failure
      if (!failure) this.value = value
    }
    this.notifyListeners()
  }

  /**
   * Shows a value that the customer has changed. If the value is just being loaded, loads it again, because that load may lack the
   * change.
   */
  protected replaceValue(value: T | undefined) {
    this.value = value
    if (this.isLoading) void this.refresh()
    else this.notifyListeners()
  }
}

const toFailedResult = async (error: unknown): Promise<Result<never>> => ({ failure: await diagnoseError(error) })
