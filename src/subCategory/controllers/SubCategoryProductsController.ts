import type { FetchPage } from '#/core/PagedProducts'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { type ListingFilter, noFilter, ProductListingController } from './ProductListingController'

/** The products of a sub-category. Customers can also filter them by sector. */
export class SubCategoryProductsController extends ProductListingController {
  constructor(categoryId: number, subCategoryId: number, firstPage?: ReturnType<FetchPage>) {
    const source = {
      fetchPage: (filter: ListingFilter, page: number) => fetchPage(categoryId, subCategoryId, filter, page),
      fetchBrands: () => ProductRepository.fetchBrandsSubCategory(categoryId, subCategoryId),
      fetchTopPrice: () => ProductRepository.fetchPriceRangeSubCategory(subCategoryId),
      fetchSectors: () => ProductRepository.fetchSectorsFromSubcategory(categoryId, subCategoryId),
    }
    super(source, firstPage)
  }
}

function fetchPage(categoryId: number, subCategoryId: number, { priceRange, ...filter }: ListingFilter, page: number) {
  return ProductRepository.fetchProductsCategory({ categoryId, subCategoryId, ...filter, ...priceRange, page })
}

/** Called by the tap that opens the page, so that the products are already loading while the page opens. */
export const fetchFirstPage = (categoryId: number, subCategoryId: number) => fetchPage(categoryId, subCategoryId, noFilter, 1)
