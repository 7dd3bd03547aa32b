/*
 * Opens four kinds of list through one test body, which loads entries, makes the next request fail
 * and expects the old entries to be gone. A table adapts the differences: how a list is opened,
 * where its entries are and how its choice changes. The test itself touches only the loading and
 * failure state that the lists share.
 */
import { expect, test, vi } from 'vitest'
import type { ChangeNotifier } from '#/core/ChangeNotifier'
import { OutletController } from '#/outlet/controllers/OutletController'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import { SellerController } from '#/search/controllers/seller/SellerController'
import { sandbox } from '#sandbox/index'
import { SubCategoryProductsController } from './SubCategoryProductsController'

/**
 * The common part of the four controllers. Entries aren't in it, because the ratings keep theirs
 * in `productRatings` and the others in `value`.
 */
interface List extends ChangeNotifier {
  isLoading: boolean
  failure?: unknown
}

/** Each function opens a list. It returns how to read the shown entries and how to choose another filter or order. */
const lists: Record<string, () => { list: List; getEntries: () => unknown[] | undefined; changeChoice: () => unknown }> = {
  'a category'() {
    const list = new SubCategoryProductsController(1, 18)
    return { list, getEntries: () => list.value, changeChoice: () => list.changeFilter({ ordination: 'P' }) }
  },
  'a shop'() {
    const list = new SellerController('epi-do-vale')
    return {
      list,
      getEntries: () => list.value,
      // The facet is read when the choice changes, not when the list opens, because
      // `filterResults` has brands only after loading.
      changeChoice: () => list.changeFilter({ group: 'brands', facet: list.filterResults.brands[0]! }),
    }
  },
  'the outlet'() {
    const list = new OutletController()
    return { list, getEntries: () => list.value, changeChoice: () => list.changeSortOrder('precoVendaAsc') }
  },
  'the ratings'() {
    const list = new ProductRatingController()
    // Ratings need this first call, with the same product and page size arguments as the later one
    // that adds 'V'.
    void list.getProductRatings(1021, 5)
    return { list, getEntries: () => list.productRatings, changeChoice: () => list.getProductRatings(1021, 5, 'V') }
  },
}

test.each(Object.keys(lists))('if another filter or order of %s fails to load, the old entries disappear', async name => {
  const { list, getEntries, changeChoice } = lists[name]!()
  const waitUntilLoaded = () => vi.waitFor(() => expect(list.isLoading).toBe(false))
  await waitUntilLoaded()
  // Without entries at this point, their absence at the end would prove nothing.
  expect(getEntries()).not.toHaveLength(0)
  sandbox.drop('')
  // Not awaited: the wait below ends at once unless `isLoading` has already turned true during
  // this call.
  void changeChoice()
  await waitUntilLoaded()
  expect(list.failure).toBeDefined()
  expect(getEntries()).toBeUndefined()
})
