/*
 * Turns the filter and the options of the controller into groups of rows for the filter panel. A
 * tap on a row sends its change to `changeFilter`, which merges it into the filter and loads the
 * products again. The orders are fixed; the other groups show options that the controller has to
 * load first.
 */
import { type FilterGroup, FilterPanel, type FilterRow } from '#/products/components/grid/FilterPanel'
import type { ListingFilter, PriceRange, ProductListingController } from '../controllers/ProductListingController'

/**
 * `as const` keeps each code as a literal type, so that it fits the type of `ordination`.
 */
const orders = [
  ['V', 'Mais vendidos'],
  ['P', 'Menor preço'],
  ['M', 'Maior preço'],
  ['L', 'Lançamento'],
  ['A', 'Alfabética'],
] as const

/** The filter panel of a listing. Sector, brand and price can only be cleared together. */
export function ProductsFilterOptions({ controller }: { controller: ProductListingController }) {
  const { filter, source, isLoadingFilterOptions } = controller

  const createRow = (label: string, isChosen: boolean, change: Partial<ListingFilter>): FilterRow => ({
    label,
    isChosen,
    choose: () => controller.changeFilter(change),
  })
  // Options that are undefined are either still loading or have failed, and only the second case
  // offers a retry. An empty array counts as loaded. The comma in `<Option,>` keeps the compiler
  // from reading it as a JSX tag.
  const buildRowsOrRetry = <Option,>(options: Option[] | undefined, toRow: (option: Option) => FilterRow) => {
    const hasFailed = !options && !isLoadingFilterOptions
    return { rows: options?.map(toRow), onRetry: hasFailed ? controller.loadFilterOptions : undefined }
  }

  const order: FilterGroup = {
    title: 'Ordenar por',
    summary: filter.ordination === 'V' ? 'Mais Vendidos' : undefined,
    rows: orders.map(([code, label]) => createRow(label, code === filter.ordination, { ordination: code })),
  }
  const sector: FilterGroup = {
    title: 'Setores',
    ...buildRowsOrRetry(controller.sectors, ({ codSetor, nome }) =>
      createRow(nome, codSetor === filter.sector, { sector: codSetor }),
    ),
    isCollapsible: true,
  }
  const brand: FilterGroup = {
    title: 'Marcas',
    ...buildRowsOrRetry(controller.brands, ({ brandId, brandName }) =>
      createRow(brandName, brandId === filter.brand, { brand: brandId }),
    ),
    isCollapsible: true,
  }
  // The chosen range is found by object identity, so the range in `noFilter` marks no row.
  const price: FilterGroup = {
    title: 'Preço',
    ...buildRowsOrRetry(controller.priceRanges, range =>
      createRow(formatPriceRange(range), range === filter.priceRange, { priceRange: range }),
    ),
  }

  return (
    <FilterPanel
      groups={source.fetchSectors ? [order, sector, brand, price] : [order, brand, price]}
      isLoading={controller.isLoading}
      onClear={controller.clearFilter}
      onClose={controller.closeFilterPanel}
      expandedGroups={controller.expandedGroups}
    />
  )
}

/**
 * Rounds only the label: a range from 39.98 to 79.96 reads "R$ 40 - R$ 80", but the filter keeps
 * the exact values.
 */
const formatPriceRange = ({ minValue, maxValue }: PriceRange) => `R$ ${minValue.toFixed(0)} - R$ ${maxValue.toFixed(0)}`
