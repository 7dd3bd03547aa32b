import { read, required } from '#/core/models/read'

/** One value of a filter, such as one brand. */
export interface FacetModel {
  label: string
  /** The part of a request that filters by this value, such as "&filter=d:5:2". It also identifies the value in later answers. */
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

  /** Reads the filters that an answer offers. */
  fromJson(json: unknown, sortBy: string): CustomFilterModel {
    const serviceGroups = read(json).list('filters', read)
    const readFacets = (group: FacetGroup) => {
      const parse = group === 'priceRanges' ? parsePriceRange : parseFacet
      return serviceGroups
        .filter(({ text }) => text('attribute') === serviceGroupNames[group])
        .flatMap(({ list, code }) => list('values', facet => parse(facet, code('id'))))
    }
    const sellers = readFacets('sellers').sort(compareLabels)
    const otherSellers = sellers.filter(seller => !isOwnStore(seller))
    return {
      sortBy,
      brands: readFacets('brands').sort(compareLabels),
      sellers: [...sellers.filter(isOwnStore), ...otherSellers],
      priceRanges: readFacets('priceRanges'),
      categories: readFacets('categories').sort(compareLabels),
      volts: readFacets('volts'),
      deliveryExpress: readFacets('deliveryExpress'),
    }
  },

  /** Returns the part of a request that applies all chosen filters. */
  toQuery(chosen: CustomFilterModel) {
    const groups = Object.keys(serviceGroupNames) as FacetGroup[]
    const facets = groups.flatMap(group => chosen[group])
    return facets.map(({ filter }) => filter).join('')
  },

  /** A second tap on a value removes it. Every other change switches the filter for express delivery off. */
  applyChange(chosen: CustomFilterModel, change: FilterChange): CustomFilterModel {
    const withoutExpress = { ...chosen, deliveryExpress: [] }
    if ('sortBy' in change) return { ...withoutExpress, sortBy: change.sortBy }
    const { group, facet } = change
    if (group === 'deliveryExpress') {
      const wasOn = chosen.deliveryExpress.length > 0
      return wasOn ? withoutExpress : { ...withoutExpress, deliveryExpress: [facet] }
    }
    const isSameFacet = ({ filter }: FacetModel) => filter === facet.filter
    const wasChosen = chosen[group].some(isSameFacet)
    const facets = wasChosen ? chosen[group].filter(other => !isSameFacet(other)) : [...chosen[group], facet]
    return { ...withoutExpress, [group]: facets }
  },
}

function parseFacet(json: unknown, group: string): FacetModel {
  const { text, integer } = read(json)
  const id = required(integer('id', null))
  return { label: text('label'), filter: `&filter=d:${group}:${id}` }
}

function parsePriceRange(json: unknown, group: string): FacetModel {
  const { object, code } = read(json)
  const min = required(object('min', read) ?? null)
  const max = required(object('max', read) ?? null)
  return {
    label: `R$ ${min.decimal('value').toFixed(0)} - R$ ${max.decimal('value').toFixed(0)}`,
    filter: `&filter=c:${group}:${code('unityId')}:${min.code('value')}:${max.code('value')}`,
  }
}

/** Sorts capital letters before small ones, as the search service's other clients do. */
const compareLabels = (one: FacetModel, other: FacetModel) => (one.label < other.label ? -1 : 1)

const isOwnStore = ({ label }: FacetModel) => label.toLowerCase().replaceAll(' ', '').includes('torvale')
