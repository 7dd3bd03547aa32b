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

/** Best sellers at any price. */
export const noFilter: ListingFilter = { ordination: 'V', brand: null, sector: null, priceRange: { minValue: 0, maxValue: 0 } }

/** What a listing shows, and what its filter panel can offer. */
export interface ListingSource {
  fetchPage: (filter: ListingFilter, page: number) => ReturnType<FetchPage>
  fetchBrands: () => Promise<Result<BrandModel[]>>
  fetchTopPrice: () => Promise<Result<number>>
  /** Absent where there are none to choose from. */
  fetchSectors?: () => Promise<Result<SectorModel[]>>
}

/** The products of one place in the catalogue, with its filter. */
export class ProductListingController extends PagedProducts {
  filter = noFilter
  showFilterWidget = false
  isLoadingFilterOptions = false
  /** Titles of the panel's groups that show all their rows. */
  readonly expandedGroups = new Set<string>()

  // none until the service has named them
  brands: BrandModel[] | undefined
  sectors: SectorModel[] | undefined
  priceRanges: PriceRange[] | undefined

  /** `firstPage` may be on its way since the tap that opened the page. */
  constructor(
    readonly source: ListingSource,
    firstPage: ReturnType<FetchPage> = source.fetchPage(noFilter, 1),
  ) {
    super()
    void this.loadFirstPage(page => (page === 1 ? firstPage : source.fetchPage(noFilter, page)), noFilter)
  }

  get filterApplied() {
    const { ordination, brand, sector, priceRange } = this.filter
    return ordination !== noFilter.ordination || !!brand || !!sector || priceRange.maxValue > 0
  }

  load = () => {
    const { filter, source } = this
    return this.loadFirstPage(page => source.fetchPage(filter, page), filter)
  }

  /** What the panel offers: asked for when it opens, so that the products have the line to themselves. */
  loadFilterOptions = () =>
    this.runWithFlag('isLoadingFilterOptions', async () => {
      await Promise.all([this.#loadBrands(), this.#loadSectors(), this.#loadPriceRanges()])
    })

  async #loadBrands() {
    this.brands ??= (await this.source.fetchBrands()).value
  }

  async #loadSectors() {
    this.sectors ??= (await this.source.fetchSectors?.())?.value
  }

  async #loadPriceRanges() {
    const { value: top } = await this.source.fetchTopPrice()
    if (top !== undefined) this.priceRanges ??= splitIntoPriceRanges(top)
  }

  /** What isn't named stays as it is. */
  changeFilter(change: Partial<ListingFilter>) {
    if (change.ordination === this.filter.ordination && !this.failure) return
    this.filter = { ...this.filter, ...change }
    void this.load()
  }

  clearFilter = () => {
    this.filter = noFilter
    void this.load()
  }

  openFilter = () => {
    this.showFilterWidget = true
    this.notifyListeners()
    void this.loadFilterOptions()
  }

  closeFilter = () => {
    this.showFilterWidget = false
    this.notifyListeners()
  }
}

const priceSteps = [0, 0.2, 0.4, 0.6, 0.8, 1]

function splitIntoPriceRanges(top: number): PriceRange[] {
  if (!top) return []
  return priceSteps.slice(1).map((share, place) => ({ minValue: top * priceSteps[place]!, maxValue: top * share }))
}
