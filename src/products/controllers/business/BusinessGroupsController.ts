/*
 * Loads the business groups on construction and again whenever `load` is called, keeping a flag
 * for the running request and one for its failure.
 */
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { BusinessGroup } from '#/products/models/business/BusinessGroup'
import * as ProductRepository from '#/products/repository/ProductRepository'

/** The kinds of business to choose from. */
export class BusinessGroupsController extends ChangeNotifier {
  groups: BusinessGroup[] = []
  isLoading = false
  hasFailed = false

  constructor() {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      // A failed reload keeps the groups loaded before. An empty list is truthy, so it counts as a
      // success and replaces them.
      const groups = await ProductRepository.getGroupList().catch(() => undefined)
      this.hasFailed = !groups
      this.groups = groups ?? this.groups
    })
}
