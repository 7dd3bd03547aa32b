import { parameter, type Target } from './address'
import { type PageName, pages } from './pages'

/** The patterns that links follow. Those that say most of an address come first, a word before a parameter. */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name => [pages[name].address].flat().map(pattern => ({ name, parts: partsOf(pattern), pattern })))
  .toSorted((a, b) => b.parts.length - a.parts.length || a.pattern.split(parameter).length - b.pattern.split(parameter).length)

/** Each part with its place: a number in the path, a key in the query. */
function partsOf(pattern: string): [place: number | string, part: string][] {
  const [path = '', query] = pattern.split('?')
  return [...path.split('/').entries(), ...new URLSearchParams(query)]
}

/**
 * The page that an address names, where a link may open it. What follows the pattern counts as nothing:
 * a product's name, the code of an affiliate.
 */
export function pageAt({ pathname, searchParams }: URL) {
  const path = pathname.split('/').map(decoded)
  for (const { name, parts } of patterns) {
    const read = parts.map(([place, part]) =>
      parameterOf(part, typeof place === 'number' ? path[place] : searchParams.get(place)),
    )
    if (read.every(each => each)) return [name, Object.assign({}, pages[name].link, ...read)] as Target
  }
  return
}

/** The parameter that a part of the pattern reads, nothing for a word; undefined where the address doesn't fit. */
function parameterOf(part: string, value: string | null = '') {
  const key = part.slice(1)
  if (part.startsWith('#')) return /^\d{1,15}$/.test(value ?? '') ? { [key]: Number(value) } : undefined
  if (part.startsWith(':')) return value ? { [key]: value } : undefined
  return value === part ? {} : undefined
}

/** Nothing where it can't be decoded. */
function decoded(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    return
  }
}
