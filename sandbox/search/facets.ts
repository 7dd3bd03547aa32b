import { brands, type CatalogueProduct, categories, sellers } from '../catalogue'

interface Value {
  id: number
  label: string
}

/**
 * An attribute by which customers can filter their search result.
 * The ids of the facets and of their values only mean something to this service. The app just sends them back.
 */
interface Facet {
  id: number
  attribute: string
  values: Value[]
  /** Returns the id of the product's value, or undefined if it has none. */
  getValueId: (product: CatalogueProduct) => number | undefined
}

const volts = ['110V', '220V', 'Bivolt'].map((label, index) => ({ id: index + 1, label }))
const store = { id: 1, label: 'Torvale' }
const toValue = ({ id, name }: { id: number; name: string }) => ({ id, label: name })

const facets: Facet[] = [
  { id: 1, attribute: 'Categoria', values: categories.map(toValue), getValueId: ({ category }) => category.id },
  { id: 5, attribute: 'Marca', values: brands.map(toValue), getValueId: ({ brand }) => brand.id },
  { id: 6, attribute: 'Volts', values: volts, getValueId: ({ voltage }) => volts.find(({ label }) => label === voltage)?.id },
  {
    id: 7,
    attribute: 'Vendido por',
    values: [store, ...sellers.map(toValue)],
    getValueId: ({ seller }) => seller?.id ?? store.id,
  },
  {
    id: 9,
    attribute: 'Entrega zuno',
    values: [{ id: 1, label: 'Sim' }],
    getValueId: ({ expressDelivery }) => (expressDelivery ? 1 : undefined),
  },
]

const priceFacet = { id: 8, attribute: 'Preço', unityId: 3 }
const priceLimits = [0, 50, 100, 250, 500, 1000, 2500, 5000, 20_000]

type Filter = (product: CatalogueProduct) => boolean

/** The filters by the id of their facet. */
type Filters = Map<number, Filter[]>

/** Parses filters by price, "c:facet:unit:min:max", and by a value, "d:facet:value". */
export function parseFilters(texts: string[]): Filters {
  const filters: Filters = new Map()
  for (const text of texts) {
    const [kind, ...parts] = text.split(':')
    const [facetId = 0, value, min = 0, max = 0] = parts.map(Number)
    const facet = facets.find(({ id }) => id === facetId)
    const hasPrice: Filter = ({ cashPrice }) => cashPrice >= min && cashPrice < max
    const hasValue: Filter = product => facet?.getValueId(product) === value
    filters.set(facetId, [...(filters.get(facetId) ?? []), kind === 'c' ? hasPrice : hasValue])
  }
  return filters
}

/** A product must match one filter of each facet. Ignores the filters of the facet `ignoredFacet`. */
export const matchesFilters = (product: CatalogueProduct, filters: Filters, ignoredFacet?: number) =>
  [...filters].every(([facetId, facetFilters]) => facetId === ignoredFacet || facetFilters.some(filter => filter(product)))

/** Returns the facets, and for each of their values the number of products that the customer would see after choosing it. */
export function buildFacets(products: CatalogueProduct[], filters: Filters) {
  // a facet ignores its own filters, so that customers can choose several of its values
  const filterForFacet = (id: number) =>
    filters.size ? products.filter(product => matchesFilters(product, filters, id)) : products

  const valueFacets = facets.map(({ id, attribute, values, getValueId }) => {
    const sizes = new Map<number | undefined, number>()
    for (const product of filterForFacet(id)) sizes.set(getValueId(product), (sizes.get(getValueId(product)) ?? 0) + 1)
    return {
      id,
      attribute,
      values: values.flatMap(value => (sizes.has(value.id) ? { ...value, size: sizes.get(value.id) } : [])),
    }
  })

  const prices = filterForFacet(priceFacet.id).map(({ cashPrice }) => cashPrice)
  const priceRanges = priceLimits.slice(1).flatMap((max, index) => {
    const min = priceLimits[index]!
    const size = prices.filter(price => price >= min && price < max).length
    return size ? { size, unityId: priceFacet.unityId, min: { value: min }, max: { value: max } } : []
  })
  const allFacets = [...valueFacets, { id: priceFacet.id, attribute: priceFacet.attribute, values: priceRanges }]
  return allFacets.filter(({ values }) => values.length)
}
