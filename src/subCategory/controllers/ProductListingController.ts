import type { Found } from '#/core/models/Found'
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
  fetchBrands: () => Promise<Found<BrandModel[]>>
  fetchTopPrice: () => Promise<Found<number>>
  /** Absent where there are none to choose from. */
  fetchSectors?: () => Promise<Found<SectorModel[]>>
}

/** The products of one place in the catalogue, with its filter. */
export class ProductListingController extends PagedProducts {
  filter = noFilter
  showFilterWidget = false
  isFetchingOffers = false
  /** Titles of the panel's groups that show all their rows. */
  readonly unfoldedGroups = new Set<string>()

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
    void this.begin(page => (page === 1 ? firstPage : source.fetchPage(noFilter, page)), noFilter)
  }

  get filterApplied() {
    const { ordination, brand, sector, priceRange } = this.filter
    return ordination !== noFilter.ordination || !!brand || !!sector || priceRange.maxValue > 0
  }

  load = () => {
    const { filter, source } = this
    return this.begin(page => source.fetchPage(filter, page), filter)
  }

  /** What the panel offers: asked for when it opens, so that the products have the line to themselves. */
  fetchOffers = () =>
    this.during('isFetchingOffers', async () => {
      await Promise.all([this.#fetchBrands(), this.#fetchSectors(), this.#fetchPriceRanges()])
    })

  async #fetchBrands() {
    this.brands ??= (await this.source.fetchBrands()).value
  }

  async #fetchSectors() {
    this.sectors ??= (await this.source.fetchSectors?.())?.value
  }

  async #fetchPriceRanges() {
    const { value: top } = await this.source.fetchTopPrice()
    if (top !== undefined) this.priceRanges ??= fifthsOf(top)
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
    void this.fetchOffers()
  }

  closeFilter = () => {
    this.showFilterWidget = false
    this.notifyListeners()
  }
}

const shares = [0, 0.2, 0.4, 0.6, 0.8, 1]

function fifthsOf(top: number): PriceRange[] {
  if (!top) return []
  return shares.slice(1).map((share, place) => ({ minValue: top * shares[place]!, maxValue: top * share }))
}
