import { type PageTarget, parameterPattern } from './address'
import { type PageName, pages } from './pages'

/**
 * All address patterns that a link can match. Longer ones come first, and among equally long ones those with fewer parameters, so
 * that the most specific pattern wins.
 */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name =>
    [pages[name].address].flat().map(pattern => ({
      name,
      parts: splitPattern(pattern),
      parameterCount: [...pattern.matchAll(parameterPattern)].length,
    })),
  )
  .toSorted((a, b) => b.parts.length - a.parts.length || a.parameterCount - b.parameterCount)

/** Returns the parts of a pattern, each with its position in the path or its key in the query. */
function splitPattern(pattern: string): [positionOrKey: number | string, part: string][] {
  const [path = '', query] = pattern.split('?')
  return [...path.split('/').entries(), ...new URLSearchParams(query)]
}

/**
 * Returns the page that a link opens, with its parameters, or undefined if there is none. Ignores everything after the pattern,
 * such as a product's name or the code of an affiliate.
 */
export function findPageForLink({ pathname, searchParams }: URL) {
  const path = pathname.split('/').map(tryDecode)
  for (const { name, parts } of patterns) {
    const params = parts.map(([positionOrKey, part]) =>
      matchPatternPart(part, typeof positionOrKey === 'number' ? path[positionOrKey] : searchParams.get(positionOrKey)),
    )
    const isMatch = params.every(param => param)
    if (isMatch) return [name, Object.assign({}, pages[name].link, ...params)] as PageTarget
  }
  return
}

/**
 * Compares a part of a pattern with the same part of a link.
 *
 * | part      | result                                              |
 * | --------- | --------------------------------------------------- |
 * | `#id`     | `{ id: 7 }`, or undefined if it isn't a number      |
 * | `:slug`   | `{ slug: 'serra' }`, or undefined if it is missing  |
 * | `produto` | `{}`, or undefined if the link has another word     |
 */
function matchPatternPart(part: string, value: string | null = '') {
  const key = part.slice(1)
  if (part.startsWith('#')) return /^\d{1,15}$/.test(value ?? '') ? { [key]: Number(value) } : undefined
  if (part.startsWith(':')) return value ? { [key]: value } : undefined
  return value === part ? {} : undefined
}

/** Returns undefined for a text with an invalid `%` code. */
function tryDecode(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    return
  }
}
