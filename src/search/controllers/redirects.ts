import { decodeUriOrKeep } from '#/core/functions/decodeUriOrKeep'
import { Environment } from '#/core/settings'
import type { Pages } from '#/routes/pages'

/** A search for a text, for a brand, or for a hot site (a selection of products that the store has made). */
export interface SearchQuery {
  mode: 'text' | 'brand' | 'hotSite'
  text: string
}

/** A page of the app that opens instead of search results. */
export type PageRedirect =
  | { page: 'ProductDetailPage'; params: Pages['ProductDetailPage'] }
  | { page: 'SubCategoriePage'; params: Pages['SubCategoriePage'] }

/** Returns the search or the page to which the search service redirects. Undefined for a category without a valid id. */
export function findRedirectTarget(link: string, { text }: SearchQuery): SearchQuery | PageRedirect | undefined {
  const { pathname, searchParams } = new URL(link, Environment.storeWebAddress)
  const { kind, parts } = parseLinkPath(pathname)
  const [categoryId = '', ...otherParts] = parts // needed only for a category
  switch (kind) {
    case 'ppl': // "/ppl/abc123": a product at the exclusive price with this code
      // `productId` is 0, because the page finds the product by its `pplCode`
      return { page: 'ProductDetailPage', params: { productId: 0, pplCode: parts.join('').trim() } }
    case 'hotsite': // "/hotsite/dia-dos-pais"
      return { mode: 'hotSite', text: parts.join('/') }
    case 'categorias': // "/categorias/7/solda": the id and the name of a category
      return toCategoryRedirect(categoryId, otherParts.join('/'))
    case 'setor': // "/setor/12/28/betoneiras": the id of a category, a number that isn't needed, and the name
      return toCategoryRedirect(categoryId, otherParts.at(-1))
    case 'busca': // "/busca?q=serra"
      return { mode: 'text', text: searchParams.get('q') ?? '' }
    default: // any other link means that the searched text is a brand
      return { mode: 'brand', text }
  }
}

const linkKinds = ['ppl', 'hotsite', 'categorias', 'setor', 'busca']

function parseLinkPath(pathname: string) {
  const segments = pathname.split('/').filter(Boolean)
  const position = segments.findIndex(segment => linkKinds.includes(segment))
  const isKindKnown = position !== -1
  if (!isKindKnown) return { kind: undefined, parts: [] }
  // "/setor/12/28/lixas" has the kind "setor" and the parts "12", "28" and "lixas"
  return { kind: segments[position], parts: segments.slice(position + 1).map(decodeUriOrKeep) }
}

function toCategoryRedirect(id: string, slug = ''): PageRedirect | undefined {
  const isValidId = /^\d+$/.test(id)
  if (!isValidId) return undefined
  const title = slug.replaceAll('-', ' ')
  return { page: 'SubCategoriePage', params: { categoryId: Number(id), title, slug } }
}
