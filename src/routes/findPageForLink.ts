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
    typeof positionOrKey === 'number' ? path[positionOrKey] : searchParams.get(positionOrKey)

  for (const { name, parts } of patterns) {
    const params = parts.map(([positionOrKey, part]) => matchPatternPart(part, getLinkPart(positionOrKey)))
    const isMatch = params.every(param => param !== undefined)
    const paramsOfEveryLink = pages[name].link
    if (isMatch) return [name, Object.assign({}, paramsOfEveryLink, ...params)] as PageTarget
  }
  return undefined
}

/** Returns the parameter that a part of a link contains, or undefined if this part of the link doesn't match the pattern. */
function matchPatternPart(part: string, value: string | null = '') {
  const name = part.slice(1)
  // "7" matches "#id": the result is { id: 7 }
  if (part.startsWith('#')) {
    const isWholeNumber = /^\d{1,15}$/.test(value ?? '')
    return isWholeNumber ? { [name]: Number(value) } : undefined
  }
  // "serra" matches ":slug": the result is { slug: 'serra' }
  if (part.startsWith(':')) return value ? { [name]: value } : undefined
  // any other part must be the same word in the link, and is no parameter
  return value === part ? {} : undefined
}

/** Returns undefined for a text with an invalid `%` code. */
function tryDecode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}
