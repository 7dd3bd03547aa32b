import { Loaded } from '#/core/Loaded'
import type { Found } from '#/core/models/Found'

/** A list that came with the customer: it is shown at once, and read anew, since another phone may have changed it. */
export class OwnList<T> extends Loaded<T[]> {
  constructor(reload: () => Promise<Found<T[]>>, known: T[] = []) {
    // none may also mean that nobody answered when they signed in
    super(reload, known.length ? known : undefined)
    if (this.value) void this.load()
  }
}
