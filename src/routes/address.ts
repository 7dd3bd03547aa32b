import { type PageName, type Pages, pages } from './pages'

/** The name of a page and its parameters: the arguments for `push`. */
export type PageTarget = { [Name in PageName]: [name: Name, params: Pages[Name]] }[PageName]

/** Finds the parameters in an address pattern: `#id` stands for a whole number, `:slug` for a text. */
export const parameterPattern = /([#:])(\w+)/g

/** Returns the address of a page, from its first pattern whose parameters are all given. */
export function buildPageAddress<Name extends PageName>(name: Name, params: Pages[Name]) {
  const values = params as Record<string, string | number | undefined>
  const patterns = [pages[name].address].flat()
  const isComplete = (pattern: string) => [...pattern.matchAll(parameterPattern)].every(([, , key]) => values[key!])
  const pattern = patterns.find(isComplete) ?? patterns.at(-1)!
  return pattern.replace(parameterPattern, (_, _kind, key) => encodeURIComponent(values[key] ?? ''))
}
