import { read, required } from '#/core/models/read'

/** One value that a result can be narrowed to. */
export interface FacetModel {
  label: string
  /** The piece of a request that asks for it: what tells one value from another, also in a later answer. */
  filter: string
}

/** Each group under its name in the service's answers, in the order of a request. */
const serviceGroupNames = {
  brands: 'Marca',
  sellers: 'Vendido por',
  priceRanges: 'Preço',
  categories: 'Categoria',
  volts: 'Volts',
  deliveryExpress: 'Entrega zuno',
} as const

export type FacetGroup = keyof typeof serviceGroupNames

/** What a search offers to narrow and sort it by, or what the customer has chosen of that. */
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

  /** Reads the facets of an answer. */
  fromJson(json: unknown, sortBy: string): CustomFilterModel {
    const answered = read(json).list('filters', read)
    const offered = (group: FacetGroup) =>
      answered
        .filter(each => each.text('attribute') === serviceGroupNames[group])
        .flatMap(each => {
          const toFacet = group === 'priceRanges' ? parsePriceRange : parseFacet
          return each.list('values', json => toFacet(json, each.code('id')))
        })
    const sellers = offered('sellers').sort(compareLabels)
    return {
      sortBy,
      brands: offered('brands').sort(compareLabels),
      sellers: [...sellers.filter(isStore), ...sellers.filter(seller => !isStore(seller))],
      priceRanges: offered('priceRanges'),
      categories: offered('categories').sort(compareLabels),
      volts: offered('volts'),
      deliveryExpress: offered('deliveryExpress'),
    }
  },

  /** The pieces of a request for all that is chosen. */
  toQuery: (chosen: CustomFilterModel) =>
    (Object.keys(serviceGroupNames) as FacetGroup[]).flatMap(group => chosen[group].map(({ filter }) => filter)).join(''),

  /**
   * The choice after one more tap. The values of a group add up, and a second tap takes one out again.
   * The express delivery holds only until something else is chosen.
   */
  withChange(chosen: CustomFilterModel, change: FilterChange): CustomFilterModel {
    const others = { ...chosen, deliveryExpress: [] }
    if ('sortBy' in change) return { ...others, sortBy: change.sortBy }
    const { group, facet } = change
    if (group === 'deliveryExpress') return chosen.deliveryExpress.length ? others : { ...others, deliveryExpress: [facet] }
    const rest = chosen[group].filter(({ filter }) => filter !== facet.filter)
    return { ...others, [group]: rest.length < chosen[group].length ? rest : [...rest, facet] }
  },
}

function parseFacet(json: unknown, group: string): FacetModel {
  const { text, integer } = read(json)
  const id = required(integer('id', null))
  return { label: text('label'), filter: `&filter=d:${group}:${id}` }
}

function parsePriceRange(json: unknown, group: string): FacetModel {
  const { object, code } = read(json)
  const [min, max] = ['min', 'max'].map(key => required(object(key, read) ?? null))
  return {
    label: `R$ ${min!.decimal('value').toFixed(0)} - R$ ${max!.decimal('value').toFixed(0)}`,
    filter: `&filter=c:${group}:${code('unityId')}:${min!.code('value')}:${max!.code('value')}`,
  }
}

/** Capitals before small letters, as the service's other clients show them. */
const compareLabels = (one: FacetModel, other: FacetModel) => (one.label < other.label ? -1 : 1)

const isStore = ({ label }: FacetModel) => label.toLowerCase().replaceAll(' ', '').includes('torvale')
