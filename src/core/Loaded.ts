import type { Failure, Found } from '#/core/models/Found'
import { failureOf } from '#/core/repository/http'
import { ChangeNotifier, newestOnly } from './ChangeNotifier'

/**
 * What a page is opened for: `useController(() => new Loaded(() => getMyValleys(code)))`, drawn by a `NetworkGate`.
 * It is asked for at once, unless it is known already, and a later answer that fails leaves what is there.
 * Whoever can do more with it extends this.
 */
export class Loaded<T> extends ChangeNotifier {
  /** None until it could be had. */
  value?: T
  isLoading = false
  /** Why the last question brought nothing. */
  failure?: Failure
  #newest = newestOnly()

  constructor(
    readonly ask: () => Promise<Found<T>>,
    known?: T,
  ) {
    super()
    this.value = known
    if (known === undefined) void this.load()
  }

  /** Asks anew. Of overlapping questions the last one counts: it knows what has been changed meanwhile. */
  load = async () => {
    const isNewest = this.#newest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure } = await this.ask().catch(async (error): Promise<Found<T>> => ({ failure: await failureOf(error) }))
    if (!isNewest()) return
    this.isLoading = false
    this.failure = failure
    if (!failure) this.value = value
    this.notifyListeners()
  }
}
