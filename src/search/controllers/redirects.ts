import { Environment } from '#/core/settings'
import type { Pages } from '#/routes/pages'

/** What the search service is asked for. */
export interface SearchQuery {
  mode: 'text' | 'brand' | 'hotSite'
  text: string
}

/** A page of the app that takes the place of results. */
export type PageRedirect =
  | { page: 'ProductDetailPage'; params: Pages['ProductDetailPage'] }
  | { page: 'SubCategoriePage'; params: Pages['SubCategoriePage'] }

/** What a link stands for that the service answers a question with. None when its code doesn't read. */
export function readRedirect(link: string, { text }: SearchQuery): SearchQuery | PageRedirect | undefined {
  const { pathname, searchParams } = new URL(link, Environment.storeWebAddress)
  const [, kind, path = ''] = /\/(ppl|hotsite|categorias|setor|busca)(?:\/(.*))?$/.exec(pathname) ?? []
  const [first = '', ...rest] = path.split('/').filter(Boolean).map(tryDecode)
  switch (kind) {
    case 'ppl':
      return { page: 'ProductDetailPage', params: { productId: 0, pplCode: [first, ...rest].join('').trim() } }
    case 'hotsite':
      return { mode: 'hotSite', text: [first, ...rest].join('/') }
    case 'categorias':
      return toCategoryPage(first, rest.join('/'))
    case 'setor':
      return toCategoryPage(first, rest.at(-1))
    case 'busca':
      return { mode: 'text', text: searchParams.get('q') ?? '' }
    default:
      return { mode: 'brand', text }
  }
}

function toCategoryPage(id: string, slug = ''): PageRedirect | undefined {
  if (!/^\d+$/.test(id)) return
  return { page: 'SubCategoriePage', params: { categoryId: Number(id), title: slug.replaceAll('-', ' '), slug } }
}

/** As it stands when it can't be decoded. */
function tryDecode(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    return segment
  }
}
