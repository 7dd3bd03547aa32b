import { Loaded } from '#/core/Loaded'
import type { Found } from '#/core/models/Found'

/** The lists of this run, by category: whoever comes back sees at once what was there before. */
const known = new Map<number | undefined, unknown[]>()

/** What stands below a category, or without one the categories themselves. */
export class CatalogueListController<Entry> extends Loaded<Entry[]> {
  constructor(categoryId: number | undefined, fetchEntries: () => Promise<Found<Entry[]>>) {
    super(async () => {
      const answer = await fetchEntries()
      if (answer.value) known.set(categoryId, answer.value)
      return answer
    })
    this.value = known.get(categoryId) as Entry[] | undefined
  }
}
