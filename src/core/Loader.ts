import type { Failure, Result } from '#/core/models/Result'
import { toFailure } from '#/core/repository/http'
import { ChangeNotifier, trackNewestRequest } from './ChangeNotifier'

/**
 * What a page is opened for: `useController(() => new Loader(() => getMyValleys(code)))`, drawn by an `AsyncContent`.
 * It is asked for at once, unless it is known already, and a later answer that fails leaves what is there.
 * Whoever can do more with it extends this.
 */
export class Loader<T> extends ChangeNotifier {
  /** None until it could be had. */
  value?: T
  isLoading = false
  /** Why the last question brought nothing. */
  failure?: Failure
  #startRequest = trackNewestRequest()

  constructor(
    readonly fetch: () => Promise<Result<T>>,
    known?: T,
  ) {
    super()
    this.value = known
    if (known === undefined) void this.load()
  }

  /** Asks anew. Of overlapping questions the last one counts: it knows what has been changed meanwhile. */
  load = async () => {
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value, failure } = await this.fetch().catch(
      async (error): Promise<Result<T>> => ({ failure: await toFailure(error) }),
    )
    if (!isNewest()) return
    this.isLoading = false
    this.failure = failure
    if (!failure) this.value = value
    this.notifyListeners()
  }
}
