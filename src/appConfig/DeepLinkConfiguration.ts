import { getShopTimestamp } from '#/core/functions/dates'
import { decryptPartnerCode } from '#/core/functions/Functions'
import { Environment } from '#/core/settings'
import { buildPageAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import type { PageName } from '#/routes/pages'

/**
 * The position of an affiliate's code in the path of a link, for each first word of the path. In "/ppl/QUARENTA/ANA7", the code is
 * "ANA7" and its position is 2.
 */
const affiliateCodePositions: Record<string, number> = { produto: 5, ppl: 2, categorias: 3, subcategorias: 4, setor: 5 }

interface LinkTarget {
  page: PageName
  /** The names of the page's parameters. A parsed link contains their values in the same order. */
  parameters: string[]
}

/** The page that each kind of link opens. A kind is the first text of a parsed link: see `parseLink`. */
export const pageByLinkKind = new Map(
  Object.entries<LinkTarget>({
    Produto: { page: 'ProductDetailPage', parameters: ['productId'] },
    Ppl: { page: 'ProductDetailPage', parameters: ['pplCode'] },
    Categoria: { page: 'SubCategoriePage', parameters: ['categoryId', 'slug'] },
    SubCategoria: { page: 'SubCategorieProductsPage', parameters: ['categoryId', 'subCategoryId', 'slug'] },
    Setor: { page: 'SectorProductsPage', parameters: ['categoryId', 'subCategoryId', 'sectorId', 'slug'] },
    HotSite: { page: 'SearchPage', parameters: ['hotSite'] },
    Busca: { page: 'SearchPage', parameters: ['brand'] },
    SharedListFavorite: { page: 'FavoriteSharedPage', parameters: ['list'] },
    BuildBusiness: { page: 'BusinessDetailPage', parameters: ['group', 'kit'] },
    Seller: { page: 'SellerPage', parameters: ['id'] },
    Carrinho: { page: 'CartPage', parameters: [] },
    Frente: { page: 'MyShedulesPage', parameters: [] },
    Outlet: { page: 'OutletPage', parameters: [] },
    PushPrizeDraw: { page: 'PrizeDrawPage', parameters: [] },
    Prod_Parceiro: { page: 'ProductDetailPage', parameters: ['productId'] },
    Parceiro_Afiliado: { page: 'ProductDetailPage', parameters: ['productId'] },
    Categ_Parceiro_Afiliado: { page: 'SubCategoriePage', parameters: ['categoryId', 'slug'] },
    SubCateg_Parceiro_Afiliado: { page: 'SubCategorieProductsPage', parameters: ['categoryId', 'subCategoryId', 'slug'] },
    Sector_Parceiro_Afiliado: { page: 'SectorProductsPage', parameters: ['categoryId', 'subCategoryId', 'sectorId', 'slug'] },
    SharedListFavorite_Parc: { page: 'FavoriteSharedPage', parameters: ['list'] },
  }),
)

/** If a link to a page also names a partner, its kind changes: "Produto" becomes "Prod_Parceiro". See `addPartner`. */
const partnerLinkKinds: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}

/**
 * Converts a link into a list of texts, such as `['Categoria', '5', 'solda']`: its kind, then the values of the page's
 * parameters. Returns undefined if the link belongs to another site or an unknown page, or if a code in it can't be read.
 */
export function parseLink(link: string): string[] | undefined {
  try {
    // the installed app also opens links such as "torvale://produto/1001"
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ownSites = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    const isOwnSite = ownSites.some(site => new URL(site).host === url.host)
    return isOwnSite ? parseStoreUrl(url) : undefined
  } catch {
    // the address or a code in it is invalid
    return undefined
  }
}

function parseStoreUrl(url: URL) {
  const path = splitPath(url).map(decodeURIComponent)
  const [firstWord, secondWord] = path
  if (firstWord === 'parceiro') return secondWord ? parsePartnerCode(secondWord) : undefined

  const link = parsePageAddress(url)
  const affiliate = findAffiliateCode(path)
  const partner = affiliate || url.searchParams.get('utm_source')
  return partner ? addPartner(link, partner, { url, isAffiliate: !!affiliate }) : link
}

/** Returns `['ppl', 'QUARENTA', 'ANA7']` for "/ppl/QUARENTA/ANA7". */
const splitPath = ({ pathname }: URL) => pathname.replace(/^\/|\/$/g, '').split('/')

/** Parses a link that only names a partner, such as "/parceiro/x7Kq…". */
const parsePartnerCode = (encryptedCode: string) => ['Affiliate_Parc', decryptPartnerCode(encryptedCode), getShopTimestamp()]

function findAffiliateCode(path: string[]) {
  const position = findAffiliateCodePosition(path)
  return position === undefined ? undefined : path[position]
}

function findAffiliateCodePosition(path: string[]) {
  const [firstWord = ''] = path
  // a shared list has the code at its end: "/lista/88/parceiro/ANA7"
  const isSharedList = firstWord === 'lista' && path.includes('parceiro')
  return isSharedList ? path.length - 1 : affiliateCodePositions[firstWord]
}

/**
 * Adds a partner and the time of the click to a parsed link. The result has one of three forms:
 *
 *     the link only names a partner         ['Parceiro', 'ANA7', '2026-05-10 14:30:00']
 *     its kind is in `partnerLinkKinds`     ['Prod_Parceiro', '1001', 'ANA7', '2026-05-10 14:30:00']
 *     it opens any other page               ['Parceiro', 'ANA7', '2026-05-10 14:30:00', '/pedidos?']
 */
function addPartner(link: string[] | undefined, partner: string, { url, isAffiliate }: { url: URL; isAffiliate: boolean }) {
  const partnerAndTime = [partner, getShopTimestamp()]
  if (!link) return ['Parceiro', ...partnerAndTime]
  const [kind = '', ...values] = link
  const isProductFromAffiliate = isAffiliate && kind === 'Produto'
  const kindWithPartner = isProductFromAffiliate ? 'Parceiro_Afiliado' : partnerLinkKinds[kind]
  if (kindWithPartner) return [kindWithPartner, ...values, ...partnerAndTime]
  return ['Parceiro', ...partnerAndTime, removePartner(url)]
}

/**
 * Returns the address of a link without its partner: "/ppl/QUARENTA?" for "/ppl/QUARENTA/ANA7", and "/pedidos?" for
 * "/pedidos?utm_source=ANA7". The address always has a "?", even if no query follows.
 */
function removePartner(url: URL) {
  const path = splitPath(url)
  const affiliatePosition = findAffiliateCodePosition(path.map(decodeURIComponent))
  const pathWithoutAffiliate = affiliatePosition === undefined ? path : path.slice(0, affiliatePosition)
  const query = new URLSearchParams(url.search)
  query.delete('utm_source')
  return `/${pathWithoutAffiliate.join('/')}?${query}`
}

/** Parses the address of a page. Ignores a partner's code in it. */
function parsePageAddress(url: URL): string[] | undefined {
  if (url.pathname === '/preco-exclusivo') return ['hotSitePPL']
  const [page, params] = findPageAndParameters(url) ?? []
  if (!page) return undefined
  const kindAndValues = findKindAndValues(page, params)
  if (kindAndValues) return kindAndValues

  // All other pages share the kind "Pagina". Such a link contains the page's name, and also its address if it has parameters.
  const address = buildPageAddress(page, params)
  const hasParameters = address !== buildPageAddress(page, {})
  return hasParameters ? ['Pagina', page, address] : ['Pagina', page]
}

function findPageAndParameters(url: URL) {
  const pplCode = url.searchParams.get('p')
  // "/produto/1001?p=QUARENTA" opens the product by its exclusive price, not by its code
  if (pplCode && url.pathname.startsWith('/produto/')) return ['ProductDetailPage', { pplCode }] as const
  return findPageForLink(url)
}

/**
 * Returns the parsed link to a page: its kind, then the values of its parameters, such as `['Produto', '1001']`. Returns undefined
 * if links to this page have no kind of their own.
 */
function findKindAndValues(page: PageName, params: object) {
  const valueByName = new Map<string, unknown>(Object.entries(params))
  for (const [kind, target] of pageByLinkKind) {
    if (target.page !== page) continue
    // Several kinds may open the same page: "HotSite" opens the search with a `hotSite`, and "Busca" with a `brand`. So the kind
    // only fits if its first parameter has a value.
    const [firstParameter] = target.parameters
    const isKindOfLink = !firstParameter || !!valueByName.get(firstParameter)
    if (isKindOfLink) return [kind, ...target.parameters.map(name => String(valueByName.get(name) ?? ''))]
  }
  return undefined
}
