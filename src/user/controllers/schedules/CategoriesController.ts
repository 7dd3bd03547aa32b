/*
 * Loads the categories as soon as it is created, and again on request.
 */
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { getAllCategories } from '#/user/repository/schedules'

/** What a talk can be about. */
export class CategoriesController extends ChangeNotifier {
  categories: string[] = []
  isLoading = false
  hasFailed = false

  constructor() {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const categories = await getAllCategories()
      // An empty list counts as success; only a missing one keeps the earlier categories.
      this.hasFailed = !categories
      this.categories = categories ?? this.categories
    })
}
