import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read, required } from '#/core/models/read'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'
import { BrandModel } from '#/products/models/BrandModel'
import { SectorModel } from '#/products/models/SectorModel'

/** Best sellers, lowest price, highest price, new arrivals, by name. */
export type Ordination = 'V' | 'P' | 'M' | 'L' | 'A'

interface Listing {
  subCategoryId: number
  brand?: number | null
  ordination: Ordination
  /** 0 for both limits means any price. */
  minValue: number
  maxValue: number
  /** The first page is 1. */
  page: number
}

/** One page of a sub-category, or of one of its sectors. */
export function fetchProductsCategory(listing: Listing & { categoryId: number; sector?: number | null }) {
  const { categoryId, subCategoryId, sector, brand, ordination, page } = listing
  const place = sector
    ? path`/subcategoria/${subCategoryId}/setor/${sector}/produto?&marca=${brand ?? 0}&`
    : path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marca/${brand ?? 0}?`
  return fetchProducts(`${place}ordenacao=${ordination}&pagina=0&qtd=0${buildPriceQuery(listing)}&page=${page}&rpp=20`)
}

/** One page of a sector. */
export function fetchProductsSector(listing: Listing & { sectorId: number }) {
  const { subCategoryId, sectorId, brand, ordination, page } = listing
  const place = path`/subcategoria/${subCategoryId}/setor/${sectorId}/produto`
  return fetchProducts(
    `${place}?ordenacao=${ordination}&marca=${brand ?? 0}&pagina=0&qtd=0${buildPriceQuery(listing)}&avaliacao&rpp=20&page=${page}`,
  )
}

const fetchProducts = (address: string) =>
  toResult(
    get(Environment.urlProduct, address),
    answer => ({
      maxPages: required(answer.read().object('meta', meta => read(meta).integer('totalpages', 1)) ?? null),
      products: answer.list('results', product => ProductCardModel.fromJson(product, 'subcategory')) ?? [],
    }),
    null,
  )

const buildPriceQuery = ({ minValue, maxValue }: Listing) =>
  `&faixainicial=${formatDecimal(minValue)}&faixafinal=${formatDecimal(maxValue)}`

/** The highest price of a sub-category. */
export const fetchPriceRangeSubCategory = (subCategoryId: number) =>
  fetchTopPrice(path`/subcategoria/${subCategoryId}/faixaspreco?qtd=1`)

export const fetchPriceRangeSector = (sectorId: number, subCategoryId: number) =>
  fetchTopPrice(path`/subcategoria/${subCategoryId}/setor/${sectorId}/faixaspreco?qtd=1`)

const fetchTopPrice = (address: string) =>
  toResult(get(Environment.urlProduct, address), answer => answer.list('results', range => read(range).decimal('fim'))?.[0])

export const fetchBrandsSubCategory = (categoryId: number, subCategoryId: number) =>
  fetchBrands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marcas/elastic`)

export const fetchBrandsSector = (categoryId: number, sectorId: number, subCategoryId: number) =>
  fetchBrands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/setor/${sectorId}/marca`)

const fetchBrands = (address: string) =>
  toResult(get(Environment.urlProduct, address), answer => answer.list('results', BrandModel.fromJson))

/** The sectors of one sub-category. */
export const fetchSectorsFromSubcategory = (categoryId: number, subCategoryId: number) =>
  toResult(get(Environment.urlProduct, path`/categoria/${categoryId}/subcategoriasemrelacionada?qtd=5`), answer => {
    const subCategories = answer.list('results', read)
    const subCategory = subCategories?.find(each => each.code('codSubCategoria') === String(subCategoryId))
    return subCategories && (subCategory?.list('setores', SectorModel.fromJson) ?? [])
  })
