import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read, required } from '#/core/models/read'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'
import { BrandModel } from '#/products/models/BrandModel'
import { SectorModel } from '#/products/models/SectorModel'

/** The order of a list. V: best sellers first, P: lowest price first, M: highest price first, L: newest first, A: by name. */
export type Ordination = 'V' | 'P' | 'M' | 'L' | 'A'

interface Listing {
  subCategoryId: number
  brand?: number | null
  ordination: Ordination
  /** If both limits are 0, products of any price are returned. */
  minValue: number
  maxValue: number
  /** The first page is 1. */
  page: number
}

/** Returns one page with the products of a sub-category, or of one of its sectors. */
export function fetchProductsCategory(listing: Listing & { categoryId: number; sector?: number | null }) {
  const { categoryId, subCategoryId, sector, brand, ordination, page } = listing
  // A sector's address needs no category. The service expects exactly these addresses, even the `?&`.
  const start = sector
    ? path`/subcategoria/${subCategoryId}/setor/${sector}/produto?&marca=${brand ?? 0}&`
    : path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marca/${brand ?? 0}?`
  return fetchListingPage(`${start}ordenacao=${ordination}&${buildPriceQuery(listing)}&page=${page}&rpp=20`)
}

/** Returns one page with the products of a sector. */
export function fetchProductsSector(listing: Listing & { sectorId: number }) {
  const { subCategoryId, sectorId, brand, ordination, page } = listing
  const start = path`/subcategoria/${subCategoryId}/setor/${sectorId}/produto`
  // the service expects `avaliacao` without a value
  return fetchListingPage(
    `${start}?ordenacao=${ordination}&marca=${brand ?? 0}&${buildPriceQuery(listing)}&avaliacao&rpp=20&page=${page}`,
  )
}

const fetchListingPage = (address: string) =>
  toResult(
    get(Environment.urlProduct, address),
    answer => {
      // `required` throws if there is no `meta`, because such an answer is a failure, not an empty list
      const meta = required(answer.read().object('meta', read))
      const products = answer.parseList('results', product => ProductCardModel.fromJson(product, 'subcategory')) ?? []
      return { maxPages: meta.integer('totalpages', 1), products }
    },
    // the result's value if there is no such sub-category or sector
    null,
  )

/** The service also expects `pagina` and `qtd`, although `page` and `rpp` choose the page. */
const buildPriceQuery = ({ minValue, maxValue }: Listing) =>
  `pagina=0&qtd=0&faixainicial=${formatDecimal(minValue)}&faixafinal=${formatDecimal(maxValue)}`

/** Returns the highest price in a sub-category. */
export const fetchPriceRangeSubCategory = (subCategoryId: number) =>
  fetchHighestPrice(path`/subcategoria/${subCategoryId}/faixaspreco?qtd=1`)

/** Returns the highest price in a sector. */
export const fetchPriceRangeSector = (sectorId: number, subCategoryId: number) =>
  fetchHighestPrice(path`/subcategoria/${subCategoryId}/setor/${sectorId}/faixaspreco?qtd=1`)

const fetchHighestPrice = (address: string) =>
  toResult(get(Environment.urlProduct, address), answer => answer.parseList('results', range => read(range).decimal('fim'))?.[0])

export const fetchBrandsSubCategory = (categoryId: number, subCategoryId: number) =>
  fetchBrands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marcas/elastic`)

export const fetchBrandsSector = (categoryId: number, sectorId: number, subCategoryId: number) =>
  fetchBrands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/setor/${sectorId}/marca`)

const fetchBrands = (address: string) =>
  toResult(get(Environment.urlProduct, address), answer => answer.parseList('results', BrandModel.fromJson))

/** Returns the sectors of one sub-category. */
export const fetchSectorsFromSubcategory = (categoryId: number, subCategoryId: number) =>
  // despite `qtd=5`, the service sends all sub-categories of the category
  toResult(get(Environment.urlProduct, path`/categoria/${categoryId}/subcategoriasemrelacionada?qtd=5`), answer => {
    const subCategories = answer.parseList('results', read)
    if (!subCategories) return undefined // counts as a failure
    // the service sends the code as a number or as a text, so compare both codes as texts
    const subCategory = subCategories.find(({ code }) => code('codSubCategoria') === String(subCategoryId))
    return subCategory?.list('setores', SectorModel.fromJson) ?? []
  })
