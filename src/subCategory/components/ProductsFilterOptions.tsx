import { type FilterGroup, FilterPanel } from '#/products/components/grid/FilterPanel'
import type { ListingFilter, PriceRange, ProductListingController } from '../controllers/ProductListingController'

const orders = [
  ['V', 'Mais vendidos'],
  ['P', 'Menor preço'],
  ['M', 'Maior preço'],
  ['L', 'Lançamento'],
  ['A', 'Alfabética'],
] as const

/** The filter panel of a listing. Sector, brand and price are given up together, by "Limpar filtro". */
export function ProductsFilterOptions({ controller }: { controller: ProductListingController }) {
  const { filter, source, sectors = [], brands = [], priceRanges = [] } = controller
  const option = (key: string | number, label: string, isChosen: boolean, change: Partial<ListingFilter>) => ({
    key,
    label,
    isChosen,
    onChoose: () => controller.changeFilter(change),
  })

  const order: FilterGroup = {
    title: 'Ordenar por',
    summary: filter.ordination === 'V' ? 'Mais Vendidos' : undefined,
    options: orders.map(([code, label]) => option(code, label, code === filter.ordination, { ordination: code })),
  }
  const sector: FilterGroup = {
    title: 'Setores',
    options: sectors.map(({ codSetor, nome }) => option(codSetor, nome, codSetor === filter.sector, { sector: codSetor })),
    isShortened: true,
  }
  const brand: FilterGroup = {
    title: 'Marcas',
    options: brands.map(({ brandId, brandName }) => option(brandId, brandName, brandId === filter.brand, { brand: brandId })),
    isShortened: true,
  }
  const price: FilterGroup = {
    title: 'Preço',
    options: priceRanges.map(range =>
      option(range.minValue, rangeText(range), range === filter.priceRange, { priceRange: range }),
    ),
  }

  return (
    <FilterPanel
      groups={source.fetchSectors ? [order, sector, brand, price] : [order, brand, price]}
      isLoading={controller.isLoading}
      onClear={controller.clearFilter}
      onClose={controller.closeFilter}
    />
  )
}

const rangeText = ({ minValue, maxValue }: PriceRange) => `R$ ${minValue.toFixed(0)} - R$ ${maxValue.toFixed(0)}`
