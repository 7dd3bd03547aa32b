import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'

/** The loaded sub-categories by the id of their category. The key `undefined` has the list of all categories. */
const loadedLists = new Map<number | undefined, unknown[]>()

/** Loads the sub-categories of a category, or all categories if `categoryId` is undefined. */
export class CatalogueListController<Entry> extends Loader<Entry[]> {
  constructor(categoryId: number | undefined, fetchEntries: () => Promise<Result<Entry[]>>) {
    super(async () => {
      const result = await fetchEntries()
      if (result.value) loadedLists.set(categoryId, result.value)
      return result
    })
    // show the list from an earlier visit until the new list has loaded
    this.value = loadedLists.get(categoryId) as Entry[] | undefined
  }
}
