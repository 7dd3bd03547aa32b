import { type PageTarget, parameterPattern } from './address'
import { type PageName, pages } from './pages'

/** The patterns that links follow. Those that say most of an address come first, a word before a parameter. */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name => [pages[name].address].flat().map(pattern => ({ name, parts: splitPattern(pattern), pattern })))
  .toSorted(
    (a, b) =>
      b.parts.length - a.parts.length || a.pattern.split(parameterPattern).length - b.pattern.split(parameterPattern).length,
  )

/** Each part with its place: a number in the path, a key in the query. */
function splitPattern(pattern: string): [place: number | string, part: string][] {
  const [path = '', query] = pattern.split('?')
  return [...path.split('/').entries(), ...new URLSearchParams(query)]
}

/**
 * The page that an address names, where a link may open it. What follows the pattern counts as nothing:
 * a product's name, the code of an affiliate.
 */
export function findPageForLink({ pathname, searchParams }: URL) {
  const path = pathname.split('/').map(tryDecode)
  for (const { name, parts } of patterns) {
    const read = parts.map(([place, part]) => matchPart(part, typeof place === 'number' ? path[place] : searchParams.get(place)))
    if (read.every(each => each)) return [name, Object.assign({}, pages[name].link, ...read)] as PageTarget
  }
  return
}

/** The parameter that a part of the pattern reads, nothing for a word; undefined where the address doesn't fit. */
function matchPart(part: string, value: string | null = '') {
  const key = part.slice(1)
  if (part.startsWith('#')) return /^\d{1,15}$/.test(value ?? '') ? { [key]: Number(value) } : undefined
  if (part.startsWith(':')) return value ? { [key]: value } : undefined
  return value === part ? {} : undefined
}

/** Nothing where it can't be decoded. */
function tryDecode(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    return
  }
}
