import { type PageName, type Pages, pages } from './pages'

/** A page and its parameters, as `push` takes them. */
export type PageTarget = { [Name in PageName]: [name: Name, params: Pages[Name]] }[PageName]

/** Matches the parameters in an address pattern: `#id` stands for a whole number, and `:slug` for a text. */
const anyParameter = /[#:](\w+)/g

/** For example, "/live/:id" has only the parameter "id". */
export const findParameterNames = (pattern: string) => [...pattern.matchAll(anyParameter)].map(([, name]) => name!)

export const getAddressPatterns = (name: PageName) => [pages[name].address].flat()

export function buildPageAddress<Name extends PageName>(name: Name, params: Pages[Name]) {
  const values = params as Values
  // "/live/:id" becomes "/live/7", or "/live/" if the `id` is missing
  return choosePattern(name, values).replace(anyParameter, (_, parameter) => encodeURIComponent(values[parameter] ?? ''))
}

type Values = Record<string, string | number | undefined>

/** Returns the page's first pattern whose values are all given, or else the last one, which has the fewest parameters. */
function choosePattern(name: PageName, values: Values) {
  const patterns = getAddressPatterns(name)
  // 0 counts as missing: if the app knows only a product's `pplCode`, `productId` is 0, and the address needs the `pplCode`
  const hasAllValues = (pattern: string) => findParameterNames(pattern).every(parameter => values[parameter])
  return patterns.find(hasAllValues) ?? patterns.at(-1)!
}
