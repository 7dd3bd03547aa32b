import { brands, type CatalogueProduct, categories, sellers } from '../catalogue'

interface Value {
  id: number
  label: string
}

/** Group ids and value ids are the service's own: the app only hands them back. */
interface Facet {
  id: number
  attribute: string
  values: Value[]
  idOf: (product: CatalogueProduct) => number | undefined
}

const volts = ['110V', '220V', 'Bivolt'].map((label, index) => ({ id: index + 1, label }))
const store = { id: 1, label: 'Torvale' }
const labelled = ({ id, name }: { id: number; name: string }) => ({ id, label: name })

const facets: Facet[] = [
  { id: 1, attribute: 'Categoria', values: categories.map(labelled), idOf: ({ category }) => category.id },
  { id: 5, attribute: 'Marca', values: brands.map(labelled), idOf: ({ brand }) => brand.id },
  { id: 6, attribute: 'Volts', values: volts, idOf: ({ voltage }) => volts.find(({ label }) => label === voltage)?.id },
  {
    id: 7,
    attribute: 'Vendido por',
    values: [store, ...sellers.map(labelled)],
    idOf: ({ seller }) => seller?.id ?? store.id,
  },
  {
    id: 9,
    attribute: 'Entrega zuno',
    values: [{ id: 1, label: 'Sim' }],
    idOf: ({ expressDelivery }) => (expressDelivery ? 1 : undefined),
  },
]

const priceFacet = { id: 8, attribute: 'Preço', unityId: 3 }
const limits = [0, 50, 100, 250, 500, 1000, 2500, 5000, 20_000]

type Test = (product: CatalogueProduct) => boolean

/** What a request narrows its result to: "d:group:value" and "c:group:unit:min:max". Values of one group add up. */
export function parseFilters(filters: string[]) {
  const chosen = new Map<number, Test[]>()
  for (const filter of filters) {
    const [kind, ...parts] = filter.split(':')
    const [group = 0, value, min = 0, max = 0] = parts.map(Number)
    const facet = facets.find(({ id }) => id === group)
    const test: Test =
      kind === 'c' ? ({ cashPrice }) => cashPrice >= min && cashPrice < max : product => facet?.idOf(product) === value
    chosen.set(group, [...(chosen.get(group) ?? []), test])
  }
  return chosen
}

export const matchesFilters = (product: CatalogueProduct, tests: ReturnType<typeof parseFilters>, except?: number) =>
  [...tests].every(([group, values]) => group === except || values.some(test => test(product)))

/** How many products each value would leave. A group's own choice doesn't count in it, so that more can be added. */
export function buildFacets(found: CatalogueProduct[], tests: ReturnType<typeof parseFilters>) {
  const left = (group: number) => (tests.size ? found.filter(product => matchesFilters(product, tests, group)) : found)

  const groups = facets.map(({ id, attribute, values, idOf }) => {
    const sizes = new Map<number | undefined, number>()
    for (const product of left(id)) sizes.set(idOf(product), (sizes.get(idOf(product)) ?? 0) + 1)
    return {
      id,
      attribute,
      values: values.flatMap(value => (sizes.has(value.id) ? { ...value, size: sizes.get(value.id) } : [])),
    }
  })

  const prices = left(priceFacet.id).map(({ cashPrice }) => cashPrice)
  const ranges = limits.slice(1).flatMap((max, index) => {
    const min = limits[index]!
    const size = prices.filter(price => price >= min && price < max).length
    return size ? { size, unityId: priceFacet.unityId, min: { value: min }, max: { value: max } } : []
  })
  return [...groups, { id: priceFacet.id, attribute: priceFacet.attribute, values: ranges }].filter(({ values }) => values.length)
}
