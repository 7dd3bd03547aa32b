import { decryptedPartner } from '#/core/functions/Functions'
import { required } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { type PageName, type Pages, pages } from '#/routes/pages'

/** The app's own pages that need nothing but their address. */
export const plainPages = {
  AffiliateHotSitePage: {},
  BusinessPage: {},
  CategoriesPage: {},
  FavoritesPage: { isMenuTab: false },
  MySpacePage: {},
  OrdersPage: {},
  StoresPage: {},
} satisfies { [Name in PageName]?: Pages[Name] }

/** Where a shared link has the code of the affiliate who shared it. */
const affiliatePlaces: Record<string, number> = { produto: 5, ppl: 2, categorias: 3, subcategorias: 4, setor: 5 }

/** The kinds of record whose items end with a partner and the time of the click. */
const kindsWithPartner: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}

/**
 * A link as a pending record: its kind, then its items. None for a foreign host, for an unknown page
 * and for a code that doesn't read.
 */
export function readLink(link: string): string[] | undefined {
  try {
    const { host, pathname, searchParams } = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ours = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    return ours.some(site => new URL(site).host === host) ? readPath(pathname, searchParams) : undefined
  } catch {
    return undefined
  }
}

function readPath(pathname: string, query: URLSearchParams) {
  const segments = pathname.replace(/^\/|\/$/g, '').split('/')
  const path = segments.map(decodeURIComponent)
  const [first = '', second] = path
  const clickTime = localTime(new Date())
  if (first === 'parceiro') return ['Affiliate_Parc', decryptedPartner(filled(second)), clickTime]

  const page = pageOf(path, query)
  const affiliatePlace = first === 'lista' && path.includes('parceiro') ? path.length - 1 : affiliatePlaces[first]
  const affiliate = affiliatePlace && path[affiliatePlace]
  const partner = affiliate || query.get('utm_source')
  if (!partner) return page
  if (affiliate && page?.[0] === 'Produto') return ['Parceiro_Afiliado', ...page.slice(1), partner, clickTime]
  const kind = page && kindsWithPartner[page[0]!]
  if (kind) return [kind, ...page.slice(1), partner, clickTime]
  query.delete('utm_source')
  return ['Parceiro', partner, clickTime, ...(page ? [`/${segments.slice(0, affiliatePlace).join('/')}?${query}`] : [])]
}

/** yyyy-MM-dd HH:mm:ss */
function localTime(date: Date) {
  const local = new Date(date.getTime() - date.getTimezoneOffset() * 60_000)
  return local.toISOString().slice(0, 19).replace('T', ' ')
}

function pageOf(path: string[], query: URLSearchParams): string[] | undefined {
  const [first, a = '', b = '', c = '', d = ''] = path
  if (path.includes('monte-seu-negocio') && path.length > 1) return ['BuildBusiness', code(path[2]), code(path[4])]
  switch (first) {
    case 'lista':
      return ['SharedListFavorite', code(a)]
    case 'produto':
      return query.has('p') ? ['Ppl', filled(query.get('p'))] : ['Produto', code(a)]
    case 'ppl':
      return ['Ppl', filled(a)]
    case 'subcategorias':
      return ['SubCategoria', code(a), code(b), c]
    case 'setor':
      return ['Setor', code(a), code(b), code(c), d]
    case 'hotsite':
      return ['HotSite', filled(a)]
    case 'busca':
      return ['Busca', query.get('q') ?? '']
    case 'seller':
      return ['Seller', filled(a)]
    case 'outlet':
      return ['Outlet']
    case 'carrinho':
      return ['Carrinho']
    case 'agendamentos':
      return ['Frente']
    case 'promocao':
      return ['PushPrizeDraw']
    case 'preco-exclusivo':
      return ['hotSitePPL']
  }
  if (first === 'categorias' && a) return ['Categoria', code(a), b]
  const names = Object.keys(plainPages) as (keyof typeof plainPages)[]
  const name = names.find(name => pages[name].address(plainPages[name] as never) === `/${path.join('/')}`)
  return name && ['Pagina', name]
}

const code = (segment?: string) => String(wholeNumber(segment))

// A link can hold anything: these throw where it lacks what its page needs.

export const wholeNumber = (text = '') => required(/^\d{1,15}$/.test(text) ? Number(text) : null)

export const filled = (text?: string | null) => required(text || null)
