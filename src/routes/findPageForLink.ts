import { findParameterNames, getAddressPatterns, type PageTarget } from './address'
import { type PageName, pages } from './pages'

/**
 * All address patterns that a link can match. Longer ones come first, because a pattern also matches longer links: otherwise
 * "/pedidos" would match "/pedidos/numero/7". Among equally long patterns, those with fewer parameters come first.
 */
const patterns = (Object.keys(pages) as PageName[])
  .filter(name => pages[name].link !== false && !pages[name].endsAtReload)
  .flatMap(name => getAddressPatterns(name).map(pattern => ({ name, ...parseAddressPattern(pattern) })))
  .toSorted((a, b) => b.partCount - a.partCount || a.parameterCount - b.parameterCount)

type Pattern = Pick<ReturnType<typeof parseAddressPattern>, 'path' | 'query'>

/** "/busca?q=:text" becomes `{ path: ['', 'busca'], query: [['q', ':text']], partCount: 3, parameterCount: 1 }`. */
function parseAddressPattern(pattern: string) {
  const [pathText = '', queryText] = pattern.split('?')
  const path = pathText.split('/')
  const query = [...new URLSearchParams(queryText)]
  return { path, query, partCount: path.length + query.length, parameterCount: findParameterNames(pattern).length }
}

/** Finds the page that a link opens, and its parameters. Returns undefined if no page has a matching address pattern. */
export function findPageForLink(link: URL) {
  const linkPath = link.pathname.split('/').map(decodeUriOrUndefined)
  for (const { name, ...pattern } of patterns) {
    const params = readParamsIfMatching(pattern, linkPath, link.searchParams)
    // `pages[name].link` contains fixed parameters that the page needs besides those in its address
    if (params) return [name, { ...pages[name].link, ...params }] as PageTarget
  }
  return undefined
}

/** The pattern "/categorias/#categoryId/:slug" and the link "/categorias/7/serras" give `{ categoryId: 7, slug: 'serras' }`. */
function readParamsIfMatching({ path, query }: Pattern, linkPath: (string | undefined)[], searchParams: URLSearchParams) {
  // compare only the parts that the pattern has, so that "/produto/7/serra-circular" matches "/produto/#productId"
  const pairs = [
    ...path.map((part, index) => [part, linkPath[index] ?? ''] as const),
    ...query.map(([key, part]) => [part, searchParams.get(key) ?? ''] as const),
  ]
  const params: Record<string, string | number> = {}
  for (const [patternPart, linkPart] of pairs) {
    if (!isPartMatching(patternPart, linkPart)) return undefined
    const name = patternPart.slice(1)
    if (patternPart.startsWith('#')) params[name] = Number(linkPart)
    if (patternPart.startsWith(':')) params[name] = linkPart
  }
  return params
}

/** "7" matches "#categoryId", and "serras" matches ":slug". A fixed part, such as "categorias", matches only itself. */
function isPartMatching(patternPart: string, linkPart: string) {
  if (patternPart.startsWith('#')) return /^\d{1,15}$/.test(linkPart)
  if (patternPart.startsWith(':')) return linkPart !== ''
  return linkPart === patternPart
}

/** Returns undefined for a text with an invalid `%` code. */
function decodeUriOrUndefined(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}
