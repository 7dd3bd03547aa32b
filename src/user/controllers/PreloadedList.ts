import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'

/** A list that came with the customer's record. Shown at once and then loaded again: another phone may have changed it. */
export class PreloadedList<T> extends Loader<T[]> {
  constructor(reload: () => Promise<Result<T[]>>, initial: T[] = []) {
    // an empty list may only mean that its first request failed, so `Loader` loads it before the page shows anything
    super(reload, initial.length ? initial : undefined)
    if (this.value) void this.load()
  }
}
