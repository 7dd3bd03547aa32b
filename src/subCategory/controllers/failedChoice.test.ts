import { expect, test, vi } from 'vitest'
import type { ChangeNotifier } from '#/core/ChangeNotifier'
import { OutletController } from '#/outlet/controllers/OutletController'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import { SellerController } from '#/search/controllers/seller/SellerController'
import { sandbox } from '#sandbox/index'
import { SubCategoryProductsController } from './SubCategoryProductsController'

interface List extends ChangeNotifier {
  isLoading: boolean
  failure?: unknown
}

/** Opens a list, and gives what is shown of it and how another choice is made. */
const lists: Record<string, () => { list: List; shown: () => unknown[] | undefined; choose: () => unknown }> = {
  'a category'() {
    const list = new SubCategoryProductsController(1, 18)
    return { list, shown: () => list.value, choose: () => list.changeFilter({ ordination: 'P' }) }
  },
  'a shop'() {
    const list = new SellerController('epi-do-vale')
    return {
      list,
      shown: () => list.value,
      choose: () => list.changeFilter({ group: 'brands', facet: list.filterResults.brands[0]! }),
    }
  },
  'the outlet'() {
    const list = new OutletController()
    return { list, shown: () => list.value, choose: () => list.changeOrder('precoVendaAsc') }
  },
  'the ratings'() {
    const list = new ProductRatingController()
    void list.getProductRatings(1021, 5)
    return { list, shown: () => list.productRatings, choose: () => list.getProductRatings(1021, 5, 'V') }
  },
}

test.each(Object.keys(lists))('in %s a choice that fails leaves no card of the one before', async name => {
  const { list, shown, choose } = lists[name]!()
  const settled = () => vi.waitFor(() => expect(list.isLoading).toBe(false))
  await settled()
  expect(shown()).not.toHaveLength(0)
  sandbox.drop('')
  void choose()
  await settled()
  expect(list.failure).toBeDefined()
  expect(shown()).toBeUndefined()
})
