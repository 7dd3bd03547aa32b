import { read, required } from '#/core/models/read'

/** One value of a filter, such as one brand. */
export interface FacetModel {
  label: string
  /** The request parameter that filters by this value, such as "filter=d:5:2". Each value has its own text. */
  filter: string
}

/** The names of the filter groups in the service's answers. Requests send the groups in this order. */
const serviceGroupNames = {
  brands: 'Marca',
  sellers: 'Vendido por',
  priceRanges: 'Preço',
  categories: 'Categoria',
  volts: 'Volts',
  deliveryExpress: 'Entrega zuno',
} as const

export type FacetGroup = keyof typeof serviceGroupNames

/** The filters that a search result offers, or those that the customer has chosen. */
export type CustomFilterModel = Record<FacetGroup, FacetModel[]> & { sortBy: string }

export type FilterChange = { sortBy: string } | { group: FacetGroup; facet: FacetModel }

export const CustomFilterModel = {
  empty: {
    sortBy: 'relevance',
    brands: [],
    sellers: [],
    priceRanges: [],
    categories: [],
    volts: [],
    deliveryExpress: [],
  } as CustomFilterModel,

  fromJson(json: unknown, sortBy: string): CustomFilterModel {
    const serviceGroups = read(json).list('filters', read)
    return {
      sortBy,
      brands: readFacets(serviceGroups, 'brands').sort(compareLabels),
      sellers: putOwnStoreFirst(readFacets(serviceGroups, 'sellers').sort(compareLabels)),
      priceRanges: readFacets(serviceGroups, 'priceRanges'),
      categories: readFacets(serviceGroups, 'categories').sort(compareLabels),
      volts: readFacets(serviceGroups, 'volts'),
      deliveryExpress: readFacets(serviceGroups, 'deliveryExpress'),
    }
  },

  /** Returns a request parameter for each chosen filter, such as "filter=d:5:2". */
  toFacetParameters(chosen: CustomFilterModel) {
    const groups = Object.keys(serviceGroupNames) as FacetGroup[] // "brands", "sellers", …
    const facets = groups.flatMap(group => chosen[group])
    return facets.map(({ filter }) => filter) // each `filter` is a complete parameter
  },

  /** Adds the tapped value to the chosen filter, or removes it if it is already chosen. */
  applyChange(chosen: CustomFilterModel, change: FilterChange): CustomFilterModel {
    // any change outside the express filter switches the express filter off
    const withoutExpress = { ...chosen, deliveryExpress: [] }
    if ('sortBy' in change) return { ...withoutExpress, sortBy: change.sortBy }
    const { group, facet } = change
    if (group === 'deliveryExpress') {
      // this group has a single facet, which each tap switches on or off
      const wasOn = chosen.deliveryExpress.length > 0
      return wasOn ? withoutExpress : { ...chosen, deliveryExpress: [facet] }
    }
    return { ...withoutExpress, [group]: toggleFacet(chosen[group], facet) }
  },
}

function toggleFacet(chosen: FacetModel[], facet: FacetModel) {
  const wasChosen = chosen.some(({ filter }) => filter === facet.filter)
  return wasChosen ? chosen.filter(({ filter }) => filter !== facet.filter) : [...chosen, facet]
}

function readFacets(serviceGroups: ReturnType<typeof read>[], facetGroup: FacetGroup) {
  const parse = facetGroup === 'priceRanges' ? parsePriceRange : parseFacet
  const matchingGroups = serviceGroups.filter(({ text }) => text('attribute') === serviceGroupNames[facetGroup])
  return matchingGroups.flatMap(serviceGroup => {
    const groupId = serviceGroup.code('id')
    return serviceGroup.list('values', facet => parse(facet, groupId))
  })
}

function parseFacet(json: unknown, groupId: string): FacetModel {
  const { text, requiredInteger } = read(json)
  // "filter=d:5:2" for value 2 of group 5. "d" stands for a single value.
  return { label: text('label'), filter: `filter=d:${groupId}:${requiredInteger('id')}` }
}

function parsePriceRange(json: unknown, groupId: string): FacetModel {
  const { object, code } = read(json)
  const min = required(object('min', read))
  const max = required(object('max', read))
  const minPrice = min.decimal('value').toFixed(0)
  const maxPrice = max.decimal('value').toFixed(0)
  return {
    label: `R$ ${minPrice} - R$ ${maxPrice}`,
    // "filter=c:8:3:10:50" for R$ 10 to R$ 50 in the group 8. "c" stands for a range, 3 is the id of its unit. The service gets
    // back its own prices, not the rounded ones.
    filter: `filter=c:${groupId}:${code('unityId')}:${min.code('value')}:${max.code('value')}`,
  }
}

/** Sorts capital letters before small ones, like the other apps that use the search service. */
const compareLabels = (one: FacetModel, other: FacetModel) => (one.label < other.label ? -1 : 1)

const putOwnStoreFirst = (sellers: FacetModel[]) => [
  ...sellers.filter(isOwnStore),
  ...sellers.filter(seller => !isOwnStore(seller)),
]

const isOwnStore = ({ label }: FacetModel) => label.toLowerCase().replaceAll(' ', '').includes('torvale')
