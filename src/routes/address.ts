import { type PageName, type Pages, pages } from './pages'

/** A page with its parameters, ready for `push`. */
export type PageTarget = { [Name in PageName]: [name: Name, params: Pages[Name]] }[PageName]

/** `#id` is a whole number, `:slug` a text. */
export const parameterPattern = /([#:])(\w+)/g

/** What stands in the address bar for a page. */
export function buildAddress<Name extends PageName>(name: Name, params: Pages[Name]) {
  const values = params as Record<string, string | number | undefined>
  const patterns = [pages[name].address].flat()
  const isComplete = (pattern: string) => [...pattern.matchAll(parameterPattern)].every(([, , key]) => values[key!])
  const pattern = patterns.find(isComplete) ?? patterns.at(-1)!
  return pattern.replace(parameterPattern, (_, _kind, key) => encodeURIComponent(values[key] ?? ''))
}
