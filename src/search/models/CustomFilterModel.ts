import { read, required } from '#/core/models/read'

/** One value that a result can be narrowed to. */
export interface FacetModel {
  label: string
  /** The piece of a request that asks for it: what tells one value from another, also in a later answer. */
  filter: string
}

/** Each group under its name in the service's answers, in the order of a request. */
const groups = {
  brands: 'Marca',
  sellers: 'Vendido por',
  priceRanges: 'Preço',
  categories: 'Categoria',
  volts: 'Volts',
  deliveryExpress: 'Entrega zuno',
} as const

export type FacetGroup = keyof typeof groups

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
        .filter(each => each.text('attribute') === groups[group])
        .flatMap(each => {
          const toFacet = group === 'priceRanges' ? priceRange : value
          return each.list('values', json => toFacet(json, each.code('id')))
        })
    const sellers = offered('sellers').sort(byLabel)
    return {
      sortBy,
      brands: offered('brands').sort(byLabel),
      sellers: [...sellers.filter(isStore), ...sellers.filter(seller => !isStore(seller))],
      priceRanges: offered('priceRanges'),
      categories: offered('categories').sort(byLabel),
      volts: offered('volts'),
      deliveryExpress: offered('deliveryExpress'),
    }
  },

  /** The pieces of a request for all that is chosen. */
  requestOf: (chosen: CustomFilterModel) =>
    (Object.keys(groups) as FacetGroup[]).flatMap(group => chosen[group].map(({ filter }) => filter)).join(''),

  /**
   * The choice after one more tap. The values of a group add up, and a second tap takes one out again.
   * The express delivery holds only until something else is chosen.
   */
  changed(chosen: CustomFilterModel, change: FilterChange): CustomFilterModel {
    const others = { ...chosen, deliveryExpress: [] }
    if ('sortBy' in change) return { ...others, sortBy: change.sortBy }
    const { group, facet } = change
    if (group === 'deliveryExpress') return chosen.deliveryExpress.length ? others : { ...others, deliveryExpress: [facet] }
    const rest = chosen[group].filter(({ filter }) => filter !== facet.filter)
    return { ...others, [group]: rest.length < chosen[group].length ? rest : [...rest, facet] }
  },
}

function value(json: unknown, group: string): FacetModel {
  const { text, integer } = read(json)
  const id = required(integer('id', null))
  return { label: text('label'), filter: `&filter=d:${group}:${id}` }
}

function priceRange(json: unknown, group: string): FacetModel {
  const { inner, code } = read(json)
  const [min, max] = ['min', 'max'].map(key => required(inner(key, read) ?? null))
  return {
    label: `R$ ${min!.decimal('value').toFixed(0)} - R$ ${max!.decimal('value').toFixed(0)}`,
    filter: `&filter=c:${group}:${code('unityId')}:${min!.code('value')}:${max!.code('value')}`,
  }
}

/** Capitals before small letters, as the service's other clients show them. */
const byLabel = (one: FacetModel, other: FacetModel) => (one.label < other.label ? -1 : 1)

const isStore = ({ label }: FacetModel) => label.toLowerCase().replaceAll(' ', '').includes('torvale')
