import * as ProductRepository from '#/products/repository/ProductRepository'
import { ProductListingController } from './ProductListingController'

type Named = { name: string }

function compareNames(one: Named, other: Named) {
  // by character codes: capitals come before small letters, and accented letters last
  if (one.name === other.name) return 0
  return one.name < other.name ? -1 : 1
}

export class SectorProductsController extends ProductListingController {
  constructor(categoryId: number, subCategoryId: number, sectorId: number) {
    super({
      async fetchPage({ brand, ordination, priceRange }, page) {
        const answer = await ProductRepository.fetchProductsSector({
          subCategoryId,
          sectorId,
          brand,
          ordination,
          ...priceRange,
          page,
        })
        // this service doesn't sort by name, so the app sorts the products of each answer, but not the list as a whole
        if (ordination === 'A') answer.value?.products.sort(compareNames)
        return answer
      },
      fetchBrands: () => ProductRepository.fetchBrandsSector(categoryId, sectorId, subCategoryId),
      fetchTopPrice: () => ProductRepository.fetchPriceRangeSector(sectorId, subCategoryId),
    })
  }
}
