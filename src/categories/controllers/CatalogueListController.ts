import { ChangeNotifier } from '#/core/ChangeNotifier'
import { NoInternetException } from '#/core/utils/exceptions'

/** The lists of this run, by category: whoever comes back sees at once what was there before. */
const known = new Map<number | undefined, unknown[]>()

/** What stands below a category, or the categories themselves. */
export class CatalogueListController<Entry> extends ChangeNotifier {
  entries: Entry[]
  isLoading = false
  /** Why there is no newer list, in words for the customer. */
  failure = ''

  constructor(
    /** None for the categories themselves. */
    readonly categoryId: number | undefined,
    readonly name: string,
    readonly fetchEntries: () => Promise<Entry[]>,
  ) {
    super()
    this.entries = (known.get(categoryId) as Entry[] | undefined) ?? []
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const unusable = `Falha ao acessar ${this.name}`
      try {
        const entries = await this.fetchEntries()
        this.failure = entries.length ? '' : unusable
        if (!entries.length) return
        this.entries = entries
        known.set(this.categoryId, entries)
      } catch (error) {
        this.failure = error instanceof NoInternetException ? error.message : unusable
      }
    })
}
