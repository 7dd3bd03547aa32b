import { findParameterNames, getAddressPatterns, type PageTarget } from './address'
import { type PageName, pages } from './pages'

/**
 * All address patterns that a link can match. Longer ones come first, and among equally long ones those with fewer parameters, so
 * that the most specific pattern wins: "/pedidos" would also match a link to "/pedidos/numero/7".
 */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name => getAddressPatterns(name).map(pattern => ({ name, ...parseAddressPattern(pattern) })))
  .toSorted((a, b) => b.partCount - a.partCount || a.parameterCount - b.parameterCount)

function parseAddressPattern(pattern: string) {
  // "/busca?q=:text" has the `path` ['', 'busca'] and the `query` [['q', ':text']]. One of these three parts is a parameter.
  const [pathText = '', queryText] = pattern.split('?')
  const path = pathText.split('/')
  const query = [...new URLSearchParams(queryText)]
  return { path, query, partCount: path.length + query.length, parameterCount: findParameterNames(pattern).length }
}

/** Finds the page that a link opens, and its parameters. Returns undefined if no page has a matching address pattern. */
export function findPageForLink({ pathname, searchParams }: URL) {
  const linkPath = pathname.split('/').map(decodeUriOrUndefined)
  for (const { name, path, query } of patterns) {
    // The pattern "/categorias/#categoryId/:slug" and the link "/categorias/7/serras" give
    // [{}, {}, { categoryId: 7 }, { slug: 'serras' }]: the parts '' and 'categorias' match, but contain no parameter.
    // The link may be longer than the pattern: "/produto/7/serra-circular" matches "/produto/#productId".
    const pathParams = path.map((patternPart, index) => matchLinkPart(patternPart, linkPath[index] ?? ''))
    const queryParams = query.map(([key, patternPart]) => matchLinkPart(patternPart, searchParams.get(key) ?? ''))
    const params = [...pathParams, ...queryParams]
    const isMatch = params.every(Boolean) // a part that doesn't match is undefined
    // `pages[name].link` contains fixed parameters that the page needs besides those in its address
    if (isMatch) return [name, Object.assign({}, pages[name].link, ...params)] as PageTarget
  }
  return undefined
}

/** Returns the parameter in one part of a link, or {} if the pattern has none there. Undefined if the part doesn't match. */
function matchLinkPart(patternPart: string, linkPart: string) {
  const name = patternPart.slice(1)
  // "7" matches "#id": the result is { id: 7 }
  if (patternPart.startsWith('#')) {
    const isWholeNumber = /^\d{1,15}$/.test(linkPart)
    return isWholeNumber ? { [name]: Number(linkPart) } : undefined
  }
  // "serra" matches ":slug": the result is { slug: 'serra' }
  if (patternPart.startsWith(':')) return linkPart ? { [name]: linkPart } : undefined
  // a fixed part of the pattern, such as "categorias", matches only itself. It contains no parameter, so the result is {}.
  return linkPart === patternPart ? {} : undefined
}

/** Returns undefined for a text with an invalid `%` code. */
function decodeUriOrUndefined(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}
