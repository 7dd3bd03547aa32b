import { shopTimestamp } from '#/core/functions/dates'
import { decryptPartnerCode } from '#/core/functions/Functions'
import { required } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { buildAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import type { PageName } from '#/routes/pages'

/** Where a shared link has the code of the affiliate who shared it. */
const affiliateCodePositions: Record<string, number> = { produto: 5, ppl: 2, categorias: 3, subcategorias: 4, setor: 5 }

/** What each kind of record opens: a page with these parameters, in the order of the record's items. */
export const pageByRecordKind: Record<string, [page: PageName, ...parameters: string[]]> = {
  Produto: ['ProductDetailPage', 'productId'],
  Ppl: ['ProductDetailPage', 'pplCode'],
  Categoria: ['SubCategoriePage', 'categoryId', 'slug'],
  SubCategoria: ['SubCategorieProductsPage', 'categoryId', 'subCategoryId', 'slug'],
  Setor: ['SectorProductsPage', 'categoryId', 'subCategoryId', 'sectorId', 'slug'],
  HotSite: ['SearchPage', 'hotSite'],
  Busca: ['SearchPage', 'brand'],
  SharedListFavorite: ['FavoriteSharedPage', 'list'],
  BuildBusiness: ['BusinessDetailPage', 'group', 'kit'],
  Seller: ['SellerPage', 'id'],
  Carrinho: ['CartPage'],
  Frente: ['MyShedulesPage'],
  Outlet: ['OutletPage'],
  PushPrizeDraw: ['PrizeDrawPage'],
  Prod_Parceiro: ['ProductDetailPage', 'productId'],
  Parceiro_Afiliado: ['ProductDetailPage', 'productId'],
  Categ_Parceiro_Afiliado: ['SubCategoriePage', 'categoryId', 'slug'],
  SubCateg_Parceiro_Afiliado: ['SubCategorieProductsPage', 'categoryId', 'subCategoryId', 'slug'],
  Sector_Parceiro_Afiliado: ['SectorProductsPage', 'categoryId', 'subCategoryId', 'sectorId', 'slug'],
  SharedListFavorite_Parc: ['FavoriteSharedPage', 'list'],
}

/** The kinds of record whose items end with a partner and the time of the click. */
const partnerRecordKinds: Record<string, string> = {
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
export function parseLink(link: string): string[] | undefined {
  try {
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ours = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    return ours.some(site => new URL(site).host === url.host) ? parseAddress(url) : undefined
  } catch {
    return undefined
  }
}

function parseAddress(url: URL) {
  const { pathname, searchParams: query } = url
  const segments = pathname.replace(/^\/|\/$/g, '').split('/')
  const path = segments.map(decodeURIComponent)
  const [first = '', second] = path
  const clickTime = shopTimestamp()
  if (first === 'parceiro') return ['Affiliate_Parc', decryptPartnerCode(required(second || null)), clickTime]

  const page = findPageRecord(url)
  const affiliatePlace = first === 'lista' && path.includes('parceiro') ? path.length - 1 : affiliateCodePositions[first]
  const affiliate = affiliatePlace && path[affiliatePlace]
  const partner = affiliate || query.get('utm_source')
  if (!partner) return page
  if (affiliate && page?.[0] === 'Produto') return ['Parceiro_Afiliado', ...page.slice(1), partner, clickTime]
  const kind = page && partnerRecordKinds[page[0]!]
  if (kind) return [kind, ...page.slice(1), partner, clickTime]
  query.delete('utm_source')
  return ['Parceiro', partner, clickTime, ...(page ? [`/${segments.slice(0, affiliatePlace).join('/')}?${query}`] : [])]
}

function findPageRecord(url: URL): string[] | undefined {
  if (url.pathname === '/preco-exclusivo') return ['hotSitePPL']
  const pplCode = url.pathname.startsWith('/produto/') && url.searchParams.get('p')
  const [page, params] = pplCode ? (['ProductDetailPage', { pplCode }] as const) : (findPageForLink(url) ?? [])
  if (!page) return
  const values = new Map(Object.entries(params))
  const known = Object.entries(pageByRecordKind).find(([, [name, first]]) => name === page && (!first || values.get(first)))
  if (!known) {
    const address = buildAddress(page, params)
    return ['Pagina', page, ...(address === buildAddress(page, {}) ? [] : [address])]
  }
  const [kind, [, ...parameters]] = known
  return [kind, ...parameters.map(key => String(values.get(key) ?? ''))]
}
