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

/** Despite its name, returns the products of a sub-category, or of one of its sectors: one page of them. */
export function fetchProductsCategory(listing: Listing & { categoryId: number; sector?: number | null }) {
  const { categoryId, subCategoryId, sector, brand, ordination, page } = listing
  const query = `ordenacao=${ordination}&${buildPriceQuery(listing)}&page=${page}&rpp=20`
  if (!sector) {
    const subCategoryPath = path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marca/${brand ?? 0}`
    return fetchListingPage(`${subCategoryPath}?${query}`)
  }
  // for a sector, the service expects the brand in the query, and exactly this `?&`
  const sectorPath = path`/subcategoria/${subCategoryId}/setor/${sector}/produto`
  return fetchListingPage(`${sectorPath}?&marca=${brand ?? 0}&${query}`)
}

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
    // `toResult` returns this value if there is no such sub-category or sector
    null,
  )

/** The service also expects `pagina` and `qtd`, but the callers choose the page with `page` and `rpp`. */
const buildPriceQuery = ({ minValue, maxValue }: Listing) =>
  `pagina=0&qtd=0&faixainicial=${formatDecimal(minValue)}&faixafinal=${formatDecimal(maxValue)}`

/** Returns the highest price in a sub-category. */
export const fetchPriceRangeSubCategory = (subCategoryId: number) =>
  fetchHighestPrice(path`/subcategoria/${subCategoryId}/faixaspreco?qtd=1`)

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

export const fetchSectorsFromSubcategory = (categoryId: number, subCategoryId: number) =>
  // the service ignores `qtd=5` and sends all sub-categories of the category, so find the right one below
  toResult(get(Environment.urlProduct, path`/categoria/${categoryId}/subcategoriasemrelacionada?qtd=5`), answer => {
    const subCategories = answer.parseList('results', parseSectorsOfSubCategory)
    if (!subCategories) return undefined // counts as a failure
    return subCategories.find(({ id }) => id === String(subCategoryId))?.sectors ?? []
  })

function parseSectorsOfSubCategory(json: unknown) {
  const { code, list } = read(json)
  return { id: code('codSubCategoria'), sectors: list('setores', SectorModel.fromJson) }
}
