import * as ProductRepository from '#/products/repository/ProductRepository'
import { ProductListingController } from './ProductListingController'

/** The products of one sector. */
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
        // this service leaves the order by name to the app
        if (ordination === 'A')
          answer.value?.products.sort((one, other) => Number(one.name > other.name) - Number(one.name < other.name))
        return answer
      },
      fetchBrands: () => ProductRepository.fetchBrandsSector(categoryId, sectorId, subCategoryId),
      fetchTopPrice: () => ProductRepository.fetchPriceRangeSector(sectorId, subCategoryId),
    })
  }
}
