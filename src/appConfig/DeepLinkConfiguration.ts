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
 * The kind of a link, then the values of its page's parameters, such as `['Categoria', '5', 'solda']`. If a partner has shared the
 * link, their code and the time of the click follow.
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

/** If a link to a page also names a partner, its kind changes: "Produto" becomes "Prod_Parceiro". See `addPartnerToLink`. */
const partnerLinkKinds: Record<string, string> = {
  Produto: 'Prod_Parceiro',
  Categoria: 'Categ_Parceiro_Afiliado',
  SubCategoria: 'SubCateg_Parceiro_Afiliado',
  Setor: 'Sector_Parceiro_Afiliado',
  SharedListFavorite: 'SharedListFavorite_Parc',
}

/**
 * Parses a link to the store's site. Returns undefined if the link belongs to another site or an unknown page, or if the link is
 * damaged.
 */
export function parseLink(link: string): ParsedLink | undefined {
  try {
    // the installed app also opens links such as "torvale://produto/1001"
    const url = new URL(link.replace(/^torvale:\/*/i, `${Environment.storeWebAddress}/`))
    const ownSites = [Environment.storeWebAddress, Environment.searchSiteAddress, location.origin]
    const isOwnSite = ownSites.some(site => new URL(site).host === url.host)
    return isOwnSite ? parseStoreUrl(url) : undefined
  } catch {
    // the link is no valid address, contains an invalid `%` code, or its encrypted partner can't be decrypted
    return undefined
  }
}

function parseStoreUrl(url: URL): ParsedLink | undefined {
  const path = splitPath(url).map(decodeURIComponent)
  const [firstWord, secondWord] = path
  // "/parceiro/x7Kq…" opens no page, but only names a partner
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

/** Returns the position of the partner's code in the path, or the position after the path's end if such a path never has one. */
function findPartnerPosition(path: string[]) {
  const [firstWord = ''] = path
  // the link to a shared list of favourites ends with the partner's code: "/lista/88/parceiro/ANA7"
  const isSharedList = firstWord === 'lista' && path.includes('parceiro')
  if (isSharedList) return path.length - 1
  // nothing is at the position `path.length`, so the caller finds no partner there
  return partnerPositions[firstWord] ?? path.length
}

/**
 * Adds the partner's code and the time of the click to a parsed link. The result depends on the link:
 *
 *     it opens no page                     ['Parceiro', 'ANA7', '2026-05-10 14:30:00']
 *     its kind is in `partnerLinkKinds`    ['Prod_Parceiro', '1001', 'ANA7', '2026-05-10 14:30:00']
 *     it opens any other page              ['Parceiro', 'ANA7', '2026-05-10 14:30:00', '/pedidos?']
 */
function addPartnerToLink(
  link: ParsedLink | undefined,
  partner: string,
  { url, isInPath }: { url: URL; isInPath: boolean },
): ParsedLink {
  const partnerAndTime = [partner, getShopTimestamp()]
  if (!link) return ['Parceiro', ...partnerAndTime]

  const [kind, ...values] = link
  const isProductWithPartnerInPath = kind === 'Produto' && isInPath
  const kindWithPartner = isProductWithPartnerInPath ? 'Parceiro_Afiliado' : partnerLinkKinds[kind]
  if (kindWithPartner) return [kindWithPartner, ...values, ...partnerAndTime]
  // the other kinds have no variant for partners, so the link contains the page's address: "/pedidos?"
  return ['Parceiro', ...partnerAndTime, buildAddressWithoutPartner(url)]
}

/**
 * Returns the path and the query of a link without its partner: "/ppl/QUARENTA?" for "/ppl/QUARENTA/ANA7", and "/pedidos?" for
 * "/pedidos?utm_source=ANA7". The address always has a "?", even if no query follows.
 */
function buildAddressWithoutPartner(url: URL) {
  const path = splitPath(url)
  const partnerPosition = findPartnerPosition(path.map(decodeURIComponent))
  // removes the partner's code, or nothing if the path contains none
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
  const [page, params] = findPageAndParameters(url) ?? []
  if (!page) return undefined
  // "/produto/1001" becomes `['Produto', '1001']`. A page without a kind in `pageByLinkKind` is opened by its name instead.
  return buildLinkWithKind(page, params) ?? buildLinkWithPageName(page, params)
}

function findPageAndParameters(url: URL) {
  const pplCode = url.searchParams.get('p')
  // "/produto/1001?p=QUARENTA": QUARENTA is the code of an exclusive price. The page finds the product by this code, not by 1001.
  if (pplCode && url.pathname.startsWith('/produto/')) return ['ProductDetailPage', { pplCode }] as const
  return findPageForLink(url)
}

/** Builds a parsed link such as `['Produto', '1001']`. Returns undefined if no kind in `pageByLinkKind` opens the page. */
function buildLinkWithKind(page: PageName, params: object): ParsedLink | undefined {
  const values = params as Record<string, unknown>
  const kindAndTarget = [...pageByLinkKind].find(([, target]) => {
    // Several kinds may open the same page: "HotSite" opens the search with a `hotSite`, and "Busca" with a `brand`. So the kind
    // only fits if its first parameter has a value.
    const [firstParameter] = target.parameters
    const hasFirstValue = !firstParameter || !!values[firstParameter]
    return target.page === page && hasFirstValue
  })
  if (!kindAndTarget) return undefined
  const [kind, { parameters }] = kindAndTarget
  return [kind, ...parameters.map(name => String(values[name] ?? ''))]
}

/** Builds a parsed link for a page that has no kind of its own, such as `['Pagina', 'OrdersPage']`. */
function buildLinkWithPageName(page: PageName, params: object): ParsedLink {
  const address = buildPageAddress(page, params)
  // a page without parameters can be opened by its name alone; other pages also need the address, which contains the parameters
  const hasParameters = address !== buildPageAddress(page, {})
  return hasParameters ? ['Pagina', page, address] : ['Pagina', page]
}
