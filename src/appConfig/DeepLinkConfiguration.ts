import { getShopTimestamp } from '#/core/functions/dates'
import { decryptPartnerCode } from '#/core/functions/Functions'
import { required } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { buildPageAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import type { PageName } from '#/routes/pages'

/**
 * The position of an affiliate's code in the path of the link that they share, for each first word of the path. In
 * "/ppl/QUARENTA/ANA7" it is 2.
 */
const affiliateCodePositions: Record<string, number> = { produto: 5, ppl: 2, categorias: 3, subcategorias: 4, setor: 5 }

/** For each kind of record, its page and the names of that page's parameters. The items of the record are their values. */
export const pageByLinkKind: Record<string, [page: PageName, ...parameters: string[]]> = {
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

/** The kind that a record gets if its link has a partner's code. Its last items are that code and the time of the click. */
const partnerLinkKinds: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}

/**
 * Converts a link into a record: its kind, then its items, such as `['Categoria', '5', 'solda']`. Returns undefined for another
 * site, for an unknown page, and if a code in the link can't be read.
 */
export function parseLink(link: string): string[] | undefined {
  try {
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ownSites = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    const isOwnSite = ownSites.some(site => new URL(site).host === url.host)
    return isOwnSite ? parseStoreUrl(url) : undefined
  } catch {
    return undefined
  }
}

function parseStoreUrl(url: URL) {
  const { pathname, searchParams: query } = url
  const segments = pathname.replace(/^\/|\/$/g, '').split('/')
  const path = segments.map(decodeURIComponent)
  const clickTime = getShopTimestamp()
  if (path[0] === 'parceiro') return ['Affiliate_Parc', decryptPartnerCode(required(path[1] || null)), clickTime]

  const record = findLinkKindAndParameters(url)
  const affiliatePosition = findAffiliateCodePosition(path)
  const affiliate = affiliatePosition && path[affiliatePosition]
  const partner = affiliate || query.get('utm_source')
  if (!partner) return record

  const [kind = '', ...items] = record ?? []
  if (affiliate && kind === 'Produto') return ['Parceiro_Afiliado', ...items, partner, clickTime]
  const partnerKind = partnerLinkKinds[kind]
  if (partnerKind) return [partnerKind, ...items, partner, clickTime]

  // any other page is saved as an address without the partner's code
  query.delete('utm_source')
  const address = `/${segments.slice(0, affiliatePosition).join('/')}?${query}`
  return ['Parceiro', partner, clickTime, ...(record ? [address] : [])]
}

function findAffiliateCodePosition(path: string[]) {
  const [firstWord = ''] = path
  const isSharedList = firstWord === 'lista' && path.includes('parceiro')
  return isSharedList ? path.length - 1 : affiliateCodePositions[firstWord]
}

/** Returns the record of the page that a link opens. It doesn't contain the partner yet. */
function findLinkKindAndParameters(url: URL): string[] | undefined {
  if (url.pathname === '/preco-exclusivo') return ['hotSitePPL']
  const pplCode = url.pathname.startsWith('/produto/') && url.searchParams.get('p')
  const [page, params] = pplCode ? (['ProductDetailPage', { pplCode }] as const) : (findPageForLink(url) ?? [])
  if (!page) return

  const values = new Map(Object.entries(params))
  const kindWithPage = Object.entries(pageByLinkKind).find(
    ([, [name, firstParameter]]) => name === page && (!firstParameter || values.get(firstParameter)),
  )
  if (kindWithPage) {
    const [kind, [, ...parameters]] = kindWithPage
    return [kind, ...parameters.map(name => String(values.get(name) ?? ''))]
  }

  // every other page has the kind "Pagina", with its name, and with its address if there are parameters in it
  const address = buildPageAddress(page, params)
  const hasParameters = address !== buildPageAddress(page, {})
  return hasParameters ? ['Pagina', page, address] : ['Pagina', page]
}
