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

interface LinkTarget {
  page: PageName
  /** The names of the page's parameters. A parsed link contains their values in the same order. */
  parameters: string[]
}

/**
 * The kind of a link, then the values of its page's parameters, such as `['Categoria', '5', 'solda']`. If a partner has shared
 * the link, their code and the time of the click follow. The kinds "Pagina" and "Parceiro" may end with the page's address
 * instead of parameters.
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

/** The kinds of links that also name a partner: a link of the kind "Produto" then gets the kind "Prod_Parceiro". */
const partnerLinkKinds: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}

/**
 * Parses a link to the store's site. Returns undefined if the link is damaged or belongs to another site. Also returns undefined
 * if it leads to the home or an unknown page, unless it names a partner.
 */
export function parseLink(link: string): ParsedLink | undefined {
  try {
    // the installed app also opens links such as "torvale://produto/1001"
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ownSites = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    const isOwnSite = ownSites.some(site => new URL(site).host === url.host)
    return isOwnSite ? parseStoreUrl(url) : undefined
  } catch {
    // the link is no valid address, contains an invalid `%` code, or contains a partner's code that can't be decrypted
    return undefined
  }
}

function parseStoreUrl(url: URL): ParsedLink | undefined {
  const path = splitPath(url).map(decodeURIComponent)
  const [firstWord, secondWord] = path
  // "/parceiro/x7Kq…" opens no page, but only names a partner: ['Affiliate_Parc', 'ANA7', '2026-05-10 14:30:00']
  if (firstWord === 'parceiro') {
    return secondWord ? ['Affiliate_Parc', decryptPartnerCode(secondWord), getShopTimestamp()] : undefined
  }

  const link = parsePageLink(url)
  // a partner who shares the link of a page adds their code to its path or to its query
  const partnerInPath = path[findPartnerPosition(path)] // "/ppl/QUARENTA/ANA7"
  const partner = partnerInPath || url.searchParams.get('utm_source') // "/pedidos?utm_source=ANA7"
  return partner ? addPartnerToLink(link, partner, { url, isInPath: !!partnerInPath }) : link
}

/** Returns `['ppl', 'QUARENTA', 'ANA7']` for "/ppl/QUARENTA/ANA7". */
const splitPath = ({ pathname }: URL) => pathname.replace(/^\/|\/$/g, '').split('/')

/** Returns the position of the partner's code in the path. If the path has no such code, there is nothing at that position. */
function findPartnerPosition(path: string[]) {
  const [firstWord = ''] = path
  // the link to a shared list of favourites ends with the partner's code: "/lista/88/parceiro/ANA7"
  const isSharedList = firstWord === 'lista' && path.includes('parceiro')
  if (isSharedList) return path.length - 1
  // links to other pages have no partner in the path: nothing is at the position `path.length`, so the callers find no code
  return partnerPositions[firstWord] ?? path.length
}

/** Adds the partner's code and the time of the click to a parsed link. */
function addPartnerToLink(
  link: ParsedLink | undefined,
  partner: string,
  { url, isInPath }: { url: URL; isInPath: boolean },
): ParsedLink {
  const partnerAndTime = [partner, getShopTimestamp()]
  // the link opens no page: ['Parceiro', 'ANA7', '2026-05-10 14:30:00']
  if (!link) return ['Parceiro', ...partnerAndTime]

  const [kind, ...values] = link
  const isProductWithPartnerInPath = kind === 'Produto' && isInPath
  const kindWithPartner = isProductWithPartnerInPath ? 'Parceiro_Afiliado' : partnerLinkKinds[kind]
  // ['Prod_Parceiro', '1001', 'ANA7', '2026-05-10 14:30:00']
  if (kindWithPartner) return [kindWithPartner, ...values, ...partnerAndTime]
  // any other page is opened by its address: ['Parceiro', 'ANA7', '2026-05-10 14:30:00', '/pedidos?']
  return ['Parceiro', ...partnerAndTime, buildAddressWithoutPartner(url)]
}

/**
 * Returns the path and the query of a link without the code of the partner who has shared it: "/ppl/QUARENTA?" for
 * "/ppl/QUARENTA/ANA7", and "/pedidos?" for "/pedidos?utm_source=ANA7". There is always a "?", even if no query follows.
 */
function buildAddressWithoutPartner(url: URL) {
  const path = splitPath(url)
  const partnerPosition = findPartnerPosition(path.map(decodeURIComponent))
  // the partner's code ends the path; without a code, the position is after the path's end, so `slice` keeps the whole path
  const pathWithoutPartner = path.slice(0, partnerPosition)
  const query = new URLSearchParams(url.search)
  // the partner may also be named in the query: "/pedidos?utm_source=ANA7"
  query.delete('utm_source')
  return `/${pathWithoutPartner.join('/')}?${query}`
}

/** Parses a link, but ignores the partner who has shared it: "/pedidos?utm_source=ANA7" becomes `['Pagina', 'OrdersPage']`. */
function parsePageLink(url: URL): ParsedLink | undefined {
  // this address leads to the current campaign with exclusive prices; only the service knows which one that is
  if (url.pathname === '/preco-exclusivo') return ['hotSitePPL']
  const [page, params] = findPageByPriceCodeOrLink(url) ?? []
  if (!page) return undefined
  // "/produto/1001" becomes `['Produto', '1001']`. If `pageByLinkKind` has no kind for the page, the result has the page's name.
  return buildLinkWithKind(page, params) ?? buildLinkWithPageName(page, params)
}

function findPageByPriceCodeOrLink(url: URL) {
  const pplCode = url.searchParams.get('p')
  // "/produto/1001?p=QUARENTA": QUARENTA is the code of an exclusive price. The page finds the product by this code, not by 1001.
  if (pplCode && url.pathname.startsWith('/produto/')) return ['ProductDetailPage', { pplCode }] as const
  return findPageForLink(url)
}

/** Builds a parsed link such as `['Produto', '1001']`. Returns undefined if no kind in `pageByLinkKind` opens the page. */
function buildLinkWithKind(page: PageName, params: object): ParsedLink | undefined {
  const values = params as Record<string, unknown>
  const kindsOfPage = [...pageByLinkKind].filter(([, target]) => target.page === page)
  // Several kinds may open the same page: "HotSite" opens the search with a `hotSite`, and "Busca" with a `brand`. So a kind only
  // fits if its first parameter has a value.
  const fittingKind = kindsOfPage.find(([, { parameters }]) => !parameters[0] || !!values[parameters[0]])
  if (!fittingKind) return undefined
  const [kind, { parameters }] = fittingKind
  return [kind, ...parameters.map(name => String(values[name] ?? ''))]
}

/** Builds a parsed link that names its page, such as `['Pagina', 'OrdersPage']`. For pages that `pageByLinkKind` lacks. */
function buildLinkWithPageName(page: PageName, params: object): ParsedLink {
  const address = buildPageAddress(page, params)
  // a page without parameters can be opened by its name alone; other pages also need the address, which contains the parameters
  const addressWithoutParameters = buildPageAddress(page, {})
  return address === addressWithoutParameters ? ['Pagina', page] : ['Pagina', page, address]
}
