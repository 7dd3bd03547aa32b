import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'

/** A list that came with the customer: it is shown at once, and read anew, since another phone may have changed it. */
export class PreloadedList<T> extends Loader<T[]> {
  constructor(reload: () => Promise<Result<T[]>>, known: T[] = []) {
    // none may also mean that nobody answered when they signed in
    super(reload, known.length ? known : undefined)
    if (this.value) void this.load()
  }
}
