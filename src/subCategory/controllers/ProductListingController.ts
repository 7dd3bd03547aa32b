import type { Result } from '#/core/models/Result'
import { type FetchPage, PagedProducts } from '#/core/PagedProducts'
import type { BrandModel } from '#/products/models/BrandModel'
import type { SectorModel } from '#/products/models/SectorModel'
import type { Ordination } from '#/products/repository/listings'

export interface PriceRange {
  minValue: number
  maxValue: number
}

export interface ListingFilter {
  ordination: Ordination
  brand: number | null
  sector: number | null
  priceRange: PriceRange
}

/** The filter of a new listing: all products, best sellers first. */
export const noFilter: ListingFilter = { ordination: 'V', brand: null, sector: null, priceRange: { minValue: 0, maxValue: 0 } }

export interface ListingSource {
  fetchPage: (filter: ListingFilter, page: number) => ReturnType<FetchPage>
  fetchBrands: () => Promise<Result<BrandModel[]>>
  fetchTopPrice: () => Promise<Result<number>>
  /** Undefined if the listing can't be filtered by sector. */
  fetchSectors?: () => Promise<Result<SectorModel[]>>
}

/** Loads the products of a sub-category or a sector, and filters and sorts them. */
export class ProductListingController extends PagedProducts {
  filter = noFilter
  showFilterWidget = false
  isLoadingFilterOptions = false
  /** The titles of the groups in the filter panel that show all their rows. */
  readonly expandedGroups = new Set<string>()

  // the options of the filter panel, undefined until they are loaded
  brands: BrandModel[] | undefined
  sectors: SectorModel[] | undefined
  priceRanges: PriceRange[] | undefined

  /** `firstPage` is the request for the first products, if the tap that opened the page has already sent it. */
  constructor(
    readonly source: ListingSource,
    firstPage: ReturnType<FetchPage> = source.fetchPage(noFilter, 1),
  ) {
    super()
    void this.loadFirstPage(page => (page === 1 ? firstPage : source.fetchPage(noFilter, page)), noFilter)
  }

  /** True if the customer has sorted or filtered the list. */
  get filterApplied() {
    const { ordination, brand, sector, priceRange } = this.filter
    return ordination !== noFilter.ordination || !!brand || !!sector || priceRange.maxValue > 0
  }

  load = () => {
    const { filter, source } = this
    // the second argument lets `loadFirstPage` keep the old products after a failure, unless the filter has changed
    return this.loadFirstPage(page => source.fetchPage(filter, page), filter)
  }

  /** Runs only when the filter panel opens, so that these requests don't delay the products. */
  loadFilterOptions = () =>
    this.runWithFlag('isLoadingFilterOptions', async () => {
      await Promise.all([this.#loadBrands(), this.#loadSectors(), this.#loadPriceRanges()])
    })

  async #loadBrands() {
    if (this.brands) return
    const { value } = await this.source.fetchBrands()
    this.brands = value
  }

  async #loadSectors() {
    if (this.sectors || !this.source.fetchSectors) return
    const { value } = await this.source.fetchSectors()
    this.sectors = value
  }

  async #loadPriceRanges() {
    // keep the old ranges, because the panel marks the chosen one only if it is still the same object
    if (this.priceRanges) return
    const { value: topPrice } = await this.source.fetchTopPrice()
    if (topPrice !== undefined) this.priceRanges = splitIntoPriceRanges(topPrice)
  }

  /** Runs at each tap on a row of the filter panel. `change` has only the field to which the row belongs. */
  changeFilter(change: Partial<ListingFilter>) {
    const isAlreadySorted = change.ordination === this.filter.ordination
    if (isAlreadySorted && !this.failure) return // after a failure, the tap loads the products again
    this.filter = { ...this.filter, ...change }
    void this.load()
  }

  clearFilter = () => {
    this.filter = noFilter
    void this.load()
  }

  openFilterPanel = () => {
    this.showFilterWidget = true
    this.notifyListeners()
    void this.loadFilterOptions()
  }

  closeFilterPanel = () => {
    this.showFilterWidget = false
    this.notifyListeners()
  }
}

/** The price ranges, as shares of the highest price. */
const priceRangeShares = [
  { min: 0, max: 0.2 },
  { min: 0.2, max: 0.4 },
  { min: 0.4, max: 0.6 },
  { min: 0.6, max: 0.8 },
  { min: 0.8, max: 1 },
]

function splitIntoPriceRanges(topPrice: number): PriceRange[] {
  if (!topPrice) return []
  return priceRangeShares.map(({ min, max }) => ({ minValue: topPrice * min, maxValue: topPrice * max }))
}
