import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'

/** A list that came with the customer's record. Shown at once and then loaded again: another phone may have changed it. */
export class PreloadedList<T> extends Loader<T[]> {
  constructor(reload: () => Promise<Result<T[]>>, initial: T[] = []) {
    // An empty list may be the result of a failed request, so don't show it: without a value, `Loader` loads the list first.
    super(reload, initial.length ? initial : undefined)
    if (this.value) void this.load()
  }
}
