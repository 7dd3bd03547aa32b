import { Environment } from '#/core/settings'
import type { Pages } from '#/routes/pages'

/** A search for a text, for a brand, or for a hot site: a selection of products that the store has made. */
export interface SearchQuery {
  mode: 'text' | 'brand' | 'hotSite'
  text: string
}

/** A page of the app that opens instead of search results. */
export type PageRedirect =
  | { page: 'ProductDetailPage'; params: Pages['ProductDetailPage'] }
  | { page: 'SubCategoriePage'; params: Pages['SubCategoriePage'] }

/** Returns the search or the page to which the search service redirects. Undefined for a category without a valid id. */
export function readRedirect(link: string, { text }: SearchQuery): SearchQuery | PageRedirect | undefined {
  const { pathname, searchParams } = new URL(link, Environment.storeWebAddress)
  // "/setor/12/28/betoneiras" has the kind "setor" and the parts "12", "28" and "betoneiras"
  const [, kind, path = ''] = /\/(ppl|hotsite|categorias|setor|busca)(?:\/(.*))?$/.exec(pathname) ?? []
  const [first = '', ...rest] = path.split('/').filter(Boolean).map(tryDecode)
  switch (kind) {
    // with this code, the page doesn't need the product's number
    case 'ppl':
      return { page: 'ProductDetailPage', params: { productId: 0, pplCode: [first, ...rest].join('').trim() } }
    case 'hotsite':
      return { mode: 'hotSite', text: [first, ...rest].join('/') }
    case 'categorias':
      return toCategoryRedirect(first, rest.join('/'))
    case 'setor':
      return toCategoryRedirect(first, rest.at(-1))
    case 'busca':
      return { mode: 'text', text: searchParams.get('q') ?? '' }
    // by any other link, the service says that the typed text is a brand
    default:
      return { mode: 'brand', text }
  }
}

function toCategoryRedirect(id: string, slug = ''): PageRedirect | undefined {
  const isValidId = /^\d+$/.test(id)
  if (!isValidId) return undefined
  const title = slug.replaceAll('-', ' ')
  return { page: 'SubCategoriePage', params: { categoryId: Number(id), title, slug } }
}

/** Decodes a part of a link. Returns it unchanged if it is encoded wrongly. */
function tryDecode(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    return segment
  }
}
