import { findParameterNames, type PageTarget } from './address'
import { type PageName, pages } from './pages'

/**
 * All address patterns that a link can match. Longer ones come first, and among equally long ones those with fewer parameters, so
 * that the most specific pattern wins: "/pedidos" would also match a link to "/pedidos/numero/7".
 */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name =>
    [pages[name].address].flat().map(pattern => ({
      name,
      parts: splitPattern(pattern),
      parameterCount: findParameterNames(pattern).length,
    })),
  )
  .toSorted((a, b) => b.parts.length - a.parts.length || a.parameterCount - b.parameterCount)

/** Returns the parts of a pattern, each with its position in the path or its key in the query. */
function splitPattern(pattern: string): [positionOrKey: number | string, part: string][] {
  // "/busca?q=:text" has the parts [0, ''], [1, 'busca'] and ['q', ':text']
  const [path = '', query] = pattern.split('?')
  return [...path.split('/').entries(), ...new URLSearchParams(query)]
}

/** Returns undefined if no page matches the link. Whatever follows the pattern is ignored, such as a product's name. */
export function findPageForLink({ pathname, searchParams }: URL) {
  const path = pathname.split('/').map(tryDecode)
  const getLinkPart = (positionOrKey: number | string) =>
    (typeof positionOrKey === 'number' ? path[positionOrKey] : searchParams.get(positionOrKey)) ?? ''

  for (const { name, parts } of patterns) {
    const params = parts.map(([positionOrKey, part]) => matchPart(part, getLinkPart(positionOrKey)))
    const isMatch = params.every(param => param !== undefined)
    // `link` in the table contains parameters that aren't in the address
    if (isMatch) return [name, Object.assign({}, pages[name].link, ...params)] as PageTarget
  }
  return undefined
}

/**
 * Compares one part of a pattern with the same part of a link. Returns the parameter that this part of the link contains, an
 * empty object if the part is a fixed word, or undefined if the two don't match.
 */
function matchPart(patternPart: string, linkPart: string) {
  const name = patternPart.slice(1)
  // "7" matches "#id": the result is { id: 7 }
  if (patternPart.startsWith('#')) {
    const isWholeNumber = /^\d{1,15}$/.test(linkPart)
    return isWholeNumber ? { [name]: Number(linkPart) } : undefined
  }
  // "serra" matches ":slug": the result is { slug: 'serra' }
  if (patternPart.startsWith(':')) return linkPart ? { [name]: linkPart } : undefined
  return linkPart === patternPart ? {} : undefined
}

/** Returns undefined for a text with an invalid `%` code. */
function tryDecode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}
