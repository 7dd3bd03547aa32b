import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read } from '#/core/models/read'
import { path } from '#/core/repository/http'
import { BrandModel } from '#/products/models/BrandModel'
import { SectorModel } from '#/products/models/SectorModel'
import { ask, decimalText, mapped, present, wrapped } from './catalogue'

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
  return products(`${place}ordenacao=${ordination}&pagina=0&qtd=0${prices(listing)}&page=${page}&rpp=20`)
}

/** One page of a sector. */
export function fetchProductsSector(listing: Listing & { sectorId: number }) {
  const { subCategoryId, sectorId, brand, ordination, page } = listing
  const place = path`/subcategoria/${subCategoryId}/setor/${sectorId}/produto`
  return products(
    `${place}?ordenacao=${ordination}&marca=${brand ?? 0}&pagina=0&qtd=0${prices(listing)}&avaliacao&rpp=20&page=${page}`,
  )
}

const products = (address: string) =>
  mapped(async () => {
    const answer = await ask(address)
    if (!answer) return
    return {
      maxPages: present(
        answer.read().inner('meta', meta => read(meta).integer('totalpages', 1)),
        'meta',
      ),
      products: answer.list('results', product => ProductCardModel.fromJson(product, 'subcategory')) ?? [],
    }
  })

const prices = ({ minValue, maxValue }: Listing) => `&faixainicial=${decimalText(minValue)}&faixafinal=${decimalText(maxValue)}`

/** The highest price of a sub-category. */
export const fetchPriceRangeSubCategory = (subCategoryId: number) =>
  topPrice(path`/subcategoria/${subCategoryId}/faixaspreco?qtd=1`)

export const fetchPriceRangeSector = (sectorId: number, subCategoryId: number) =>
  topPrice(path`/subcategoria/${subCategoryId}/setor/${sectorId}/faixaspreco?qtd=1`)

const topPrice = (address: string) =>
  wrapped(async () => {
    const answer = await ask(address)
    return answer && present(answer.list('results', range => read(range).decimal('fim', null))?.[0], 'fim')
  })

export const fetchBrandsSubCategory = (categoryId: number, subCategoryId: number) =>
  brands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/marcas/elastic`)

export const fetchBrandsSector = (categoryId: number, sectorId: number, subCategoryId: number) =>
  brands(path`/categoria/${categoryId}/subcategoria/${subCategoryId}/setor/${sectorId}/marca`)

const brands = (address: string) =>
  wrapped(async () => {
    const answer = await ask(address)
    const found = answer && present(answer.list('results', BrandModel.fromJson), 'results')
    return found?.length ? found : undefined
  })

/** The sectors of one sub-category; none when the service lists no sub-category at all. */
export const fetchSectorsFromSubcategory = (categoryId: number, subCategoryId: number) =>
  wrapped(async () => {
    const answer = await ask(path`/categoria/${categoryId}/subcategoriasemrelacionada?qtd=5`)
    const subCategories = answer && present(answer.list('results', read), 'results')
    if (!subCategories?.length) return
    const subCategory = subCategories.find(each => each.code('codSubCategoria') === String(subCategoryId))
    return subCategory?.list('setores', SectorModel.fromJson) ?? []
  })
