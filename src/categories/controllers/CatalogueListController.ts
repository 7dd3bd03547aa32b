import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'

/** The lists of this run, by category: whoever comes back sees at once what was there before. */
const loadedLists = new Map<number | undefined, unknown[]>()

/** What stands below a category, or without one the categories themselves. */
export class CatalogueListController<Entry> extends Loader<Entry[]> {
  constructor(categoryId: number | undefined, fetchEntries: () => Promise<Result<Entry[]>>) {
    super(async () => {
      const answer = await fetchEntries()
      if (answer.value) loadedLists.set(categoryId, answer.value)
      return answer
    })
    this.value = loadedLists.get(categoryId) as Entry[] | undefined
  }
}
