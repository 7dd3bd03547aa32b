import { read, required } from '#/core/models/read'

/** One value of a filter, such as one brand. */
export interface FacetModel {
  label: string
  /** The request parameter that filters by this value, such as "filter=d:5:2". It also identifies the value. */
  parameter: string
}

/** The names of the filter groups in the service's answers. Requests send the groups in this order. */
const groupNamesInAnswers = {
  brands: 'Marca',
  sellers: 'Vendido por',
  priceRanges: 'Preço',
  categories: 'Categoria',
  volts: 'Volts',
  deliveryExpress: 'Entrega zuno',
} as const

export type FacetGroup = keyof typeof groupNamesInAnswers
const facetGroups = Object.keys(groupNamesInAnswers) as FacetGroup[]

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
    const filters = read(json).list('filters', parseFilter)
    const getFacets = (group: FacetGroup) =>
      filters.filter(({ name }) => name === groupNamesInAnswers[group]).flatMap(({ facets }) => facets)
    return {
      sortBy,
      brands: getFacets('brands').sort(compareLabels),
      sellers: putOwnStoreFirst(getFacets('sellers').sort(compareLabels)),
      priceRanges: getFacets('priceRanges'),
      categories: getFacets('categories').sort(compareLabels),
      volts: getFacets('volts'),
      deliveryExpress: getFacets('deliveryExpress'),
    }
  },

  /**
   * Adds the chosen values that a result doesn't offer, for example because it is empty. Otherwise, the customer couldn't remove
   * a single one of them. They come first in their group, because the panel hides all but the first rows of a long group.
   */
  addMissingChoices(offered: CustomFilterModel, chosen: CustomFilterModel): CustomFilterModel {
    const filters = { ...offered }
    for (const group of facetGroups) {
      const missingFacets = chosen[group].filter(facet => !hasFacet(offered[group], facet))
      filters[group] = [...missingFacets, ...offered[group]]
    }
    return filters
  },

  /** Returns the request parameters for all chosen values. */
  toFacetParameters(chosen: CustomFilterModel) {
    const chosenFacets = facetGroups.flatMap(group => chosen[group])
    return chosenFacets.map(({ parameter }) => parameter)
  },

  /** Returns the filter after a tap. A sort order replaces the old one. Any other value is added, or removed if it was chosen. */
  applyChange(chosen: CustomFilterModel, change: FilterChange): CustomFilterModel {
    // any change outside the express filter switches the express filter off
    const withoutExpress = { ...chosen, deliveryExpress: [] }
    if ('sortBy' in change) return { ...withoutExpress, sortBy: change.sortBy }
    const { group, facet } = change
    if (group !== 'deliveryExpress') return { ...withoutExpress, [group]: toggleFacet(chosen[group], facet) }
    // the express filter has a single value, which each tap switches on or off
    const wasOn = chosen.deliveryExpress.length > 0
    return wasOn ? withoutExpress : { ...chosen, deliveryExpress: [facet] }
  },
}

export const hasFacet = (facets: FacetModel[], { parameter }: FacetModel) => facets.some(facet => facet.parameter === parameter)

function toggleFacet(chosen: FacetModel[], facet: FacetModel) {
  const wasChosen = hasFacet(chosen, facet)
  return wasChosen ? chosen.filter(({ parameter }) => parameter !== facet.parameter) : [...chosen, facet]
}

function parseFilter(json: unknown) {
  const { text, code, list } = read(json)
  const name = text('attribute')
  const parse = name === groupNamesInAnswers.priceRanges ? parsePriceRange : parseFacet
  return { name, facets: list('values', value => parse(value, code('id'))) }
}

function parseFacet(json: unknown, groupId: string): FacetModel {
  const { text, requiredInteger } = read(json)
  // "filter=d:5:2" for value 2 of group 5. "d" stands for a single value.
  return { label: text('label'), parameter: `filter=d:${groupId}:${requiredInteger('id')}` }
}

function parsePriceRange(json: unknown, groupId: string): FacetModel {
  const { object, code } = read(json)
  const min = required(object('min', parsePrice))
  const max = required(object('max', parsePrice))
  return {
    label: `R$ ${min.rounded} - R$ ${max.rounded}`,
    // "filter=c:8:3:10:50" for R$ 10 to R$ 50 in the group 8. "c" stands for a range, 3 is the id of its unit.
    parameter: `filter=c:${groupId}:${code('unityId')}:${min.exact}:${max.exact}`,
  }
}

function parsePrice(json: unknown) {
  const { decimal, code } = read(json)
  return { exact: code('value'), rounded: decimal('value').toFixed(0) }
}

/** Sorts capital letters before small ones, like the other apps that use the search service. */
const compareLabels = (one: FacetModel, other: FacetModel) => (one.label < other.label ? -1 : 1)

const putOwnStoreFirst = (sellers: FacetModel[]) => [
  ...sellers.filter(isOwnStore),
  ...sellers.filter(seller => !isOwnStore(seller)),
]

const isOwnStore = ({ label }: FacetModel) => label.toLowerCase().replaceAll(' ', '').includes('torvale')
