import { getShopTimestamp } from '#/core/functions/dates'
import { decryptPartnerCode } from '#/core/functions/Functions'
import { Environment } from '#/core/settings'
import { buildPageAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import type { PageName } from '#/routes/pages'

/**
 * Tells where the path of a link contains the partner's code. It depends on the path's first word. In "/ppl/QUARENTA/ANA7", the
 * partner's code is "ANA7". Its position is 2, because positions are counted from 0.
 */
const partnerPositions: Record<string, number> = { produto: 5, ppl: 2, categorias: 3, subcategorias: 4, setor: 5 }

export interface LinkTarget {
  page: PageName
  /** The names of the page's parameters. A parsed link contains their values in the same order. */
  parameters: string[]
}

/**
 * The kind of a link, then the values of its page's parameters, such as `['Categoria', '5', 'solda']`. If a partner has shared
 * the link, their code and the time of the click follow. The kinds "Pagina" and "Parceiro" are for many pages: they contain
 * no parameters, but may end with the page's address: `['Parceiro', 'ANA7', '2026-05-10 14:30:00', '/pedidos']`.
 */
type ParsedLink = [kind: string, ...values: string[]]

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

/** For some kinds of links, the kind that replaces them if the query names a partner: "/produto/1001?utm_source=ANA7". */
const kindsWithPartnerInQuery: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}
/** For some kinds of links, the kind that replaces them if the path names a partner: "/produto/1001/1/8/furadeira/ANA7". */
const kindsWithPartnerInPath = { ...kindsWithPartnerInQuery, Produto: 'Parceiro_Afiliado' }

/**
 * Parses a link to the store's site. Returns undefined if the link is damaged or belongs to another site. A link to the home or
 * to an unknown page is parsed only if it names a partner.
 */
export function parseLink(link: string): ParsedLink | undefined {
  try {
    // the installed app also opens links such as "torvale://produto/1001"
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    return isOnOwnSite(url) ? parseStoreUrl(url) : undefined
  } catch {
    // the link is damaged: it is no valid address, or contains an invalid `%` code or a partner's code that can't be decrypted
    return undefined
  }
}

function isOnOwnSite({ host }: URL) {
  const ownSites = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
  return ownSites.some(site => new URL(site).host === host)
}

function parseStoreUrl(url: URL): ParsedLink | undefined {
  const path = splitPath(url)
  const [firstWord, secondWord] = path
  if (firstWord === 'parceiro') return parsePartnerLink(secondWord)

  const link = parsePageLink(url)
  // a partner who shares the link of a page adds their code to its path or to its query
  const { partnerInPath } = separatePathAndPartner(path) // "/ppl/QUARENTA/ANA7"
  if (partnerInPath) return addPartnerToLink(link, partnerInPath, kindsWithPartnerInPath, url)
  const partnerInQuery = url.searchParams.get('utm_source') // "/pedidos?utm_source=ANA7"
  return partnerInQuery ? addPartnerToLink(link, partnerInQuery, kindsWithPartnerInQuery, url) : link
}

/** Returns `['ppl', 'QUARENTA', 'ANA7']` for "/ppl/QUARENTA/ANA7". */
function splitPath({ pathname }: URL) {
  const pathWithoutOuterSlashes = pathname.replace(/^\/|\/$/g, '')
  return pathWithoutOuterSlashes.split('/').map(decodeURIComponent)
}

/** "/parceiro/x7Kq…" opens no page, but only names a partner: `['Affiliate_Parc', 'ANA7', '2026-05-10 14:30:00']`. */
function parsePartnerLink(encryptedCode: string | undefined): ParsedLink | undefined {
  return encryptedCode ? ['Affiliate_Parc', decryptPartnerCode(encryptedCode), getShopTimestamp()] : undefined
}

/** Separates `['ppl', 'QUARENTA', 'ANA7']` into the page's path `['ppl', 'QUARENTA']` and the partner's code "ANA7". */
function separatePathAndPartner(path: string[]) {
  const [firstWord = ''] = path
  // the link to a shared list of favourites ends with the partner's code: "/lista/88/parceiro/ANA7"
  const isSharedList = firstWord === 'lista' && path.includes('parceiro')
  const partnerPosition = isSharedList ? path.length - 1 : partnerPositions[firstWord]
  if (partnerPosition === undefined) return { pagePath: path } // links to other pages never have a partner in the path
  return { pagePath: path.slice(0, partnerPosition), partnerInPath: path[partnerPosition] }
}

/** Adds the partner's code and the time of the click to a parsed link. */
function addPartnerToLink(
  link: ParsedLink | undefined,
  partner: string,
  kindsWithPartner: Record<string, string>,
  url: URL,
): ParsedLink {
  const partnerAndTime = [partner, getShopTimestamp()]
  // the address opens no page, but only names a partner: ['Parceiro', 'ANA7', '2026-05-10 14:30:00']
  if (!link) return ['Parceiro', ...partnerAndTime]

  const [kind, ...values] = link
  const kindWithPartner = kindsWithPartner[kind]
  // for the product 1001: ['Prod_Parceiro', '1001', 'ANA7', '2026-05-10 14:30:00']
  if (kindWithPartner) return [kindWithPartner, ...values, ...partnerAndTime]
  // no kind for partners leads to this page, so add its address: ['Parceiro', 'ANA7', '2026-05-10 14:30:00', '/pedidos']
  return ['Parceiro', ...partnerAndTime, buildAddressWithoutPartner(url)]
}

/** Returns "/ppl/QUARENTA" for "/ppl/QUARENTA/ANA7", and "/pedidos" for "/pedidos?utm_source=ANA7". */
function buildAddressWithoutPartner(url: URL) {
  const address = new URL(url)
  const { pagePath } = separatePathAndPartner(splitPath(url))
  address.pathname = pagePath.map(encodeURIComponent).join('/')
  address.searchParams.delete('utm_source')
  return address.pathname + address.search
}

/** Parses a link, but ignores the partner who has shared it: "/pedidos?utm_source=ANA7" becomes `['Pagina', 'OrdersPage']`. */
function parsePageLink(url: URL): ParsedLink | undefined {
  // this address leads to the current campaign with exclusive prices: `openCurrentHotSite` later asks the service for its id
  if (url.pathname === '/preco-exclusivo') return ['hotSitePPL']
  const [page, params] = findPageByExclusivePriceOrLink(url) ?? []
  if (!page) return undefined
  // ['Produto', '1001'] if links to the page have a kind of their own, otherwise ['Pagina', 'OrdersPage']
  return buildLinkWithKind(page, params) ?? buildLinkWithPageName(page, params)
}

function findPageByExclusivePriceOrLink(url: URL) {
  const pplCode = url.searchParams.get('p')
  // "/produto/1001?p=QUARENTA": QUARENTA is the code of an exclusive price. The page finds the product by this code, not by 1001.
  if (pplCode && url.pathname.startsWith('/produto/')) return ['ProductDetailPage', { pplCode }] as const
  return findPageForLink(buildUsualKitUrl(url) ?? url)
}

/**
 * Replaces the words of a link to a kit by those that the app knows: "/monte-seu-negocio/marcenaria/3/kit-basico/12" becomes
 * "/monte-seu-negocio/grupo/3/kit/12". The third part is always the group, and the fifth the kit. Returns undefined for all other
 * links.
 */
function buildUsualKitUrl(url: URL) {
  const [, firstWord, , group, , kit = ''] = url.pathname.split('/')
  const isKitLink = firstWord === 'monte-seu-negocio' && group
  return isKitLink ? new URL(`/${firstWord}/grupo/${group}/kit/${kit}`, url) : undefined
}

/** Builds a parsed link such as `['Produto', '1001']`. Returns undefined if no kind in `pageByLinkKind` fits. */
function buildLinkWithKind(page: PageName, params: object): ParsedLink | undefined {
  const values = params as Record<string, unknown>
  for (const [kind, target] of pageByLinkKind) {
    if (target.page !== page) continue
    // several kinds may open the same page: for the search, choose "HotSite" if it gets a `hotSite`, and "Busca" if a `brand`
    const [firstParameter] = target.parameters
    const isFittingKind = !firstParameter || !!values[firstParameter]
    if (isFittingKind) return [kind, ...target.parameters.map(name => String(values[name] ?? ''))]
  }
  return undefined
}

/** Builds a parsed link such as `['Pagina', 'OrdersPage']`, for pages whose links have no kind of their own. */
function buildLinkWithPageName(page: PageName, params: object): ParsedLink {
  const address = buildPageAddress(page, params)
  // a page without parameters can be opened by its name alone; other pages also need the address, which contains the parameters
  const addressWithoutParameters = buildPageAddress(page, {})
  return address === addressWithoutParameters ? ['Pagina', page] : ['Pagina', page, address]
}
