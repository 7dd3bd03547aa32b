import { Data } from '#/appConfig/Data'
import { decodeUriOrKeep } from '#/core/functions/decodeUriOrKeep'
import { Environment } from '#/core/settings'
import type { BannerModel } from '#/home/models/BannerModel'
import type { PageTarget } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'

/** Returns the app's page for a banner's link, or undefined if there is none. */
export function goToAdmin({ link, title }: BannerModel): PageTarget | undefined {
  // check this first: "/hotsite/produto/7" also contains "produto/", but leads to a hot site, the page of a campaign
  if (link.includes('hotsite')) return ['SearchPage', { hotSite: extractHotSiteName(link) }]
  const searchTerm = extractSearchTerm(link)
  if (searchTerm !== undefined) return ['SearchPage', { brand: searchTerm }] // `brand` may be any search term
  if (/(produto|categorias|setor)\//.test(link)) return findProductOrCategoryPage(link, title)
  // the campaign page for Father's Day, "/especial/dia-dos-pais", has the name "super-ofertas" in the app
  if (link.includes('pais')) return ['SearchPage', { hotSite: 'super-ofertas' }]
  if (link.includes('/outlet')) return getOutletPageDuringPrizeDraw()
  if (link.includes(Environment.promotionPage)) return ['HotsitePrizeDraw', {}]
  return
}

function getOutletPageDuringPrizeDraw(): PageTarget | undefined {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  const hasPrizeDrawTakenItsTab = habilitaOutlet && habilitaSorteio
  // without a prize draw, the outlet has a tab in the menu, so return no page: `openBanner` then opens that tab
  return hasPrizeDrawTakenItsTab ? ['OutletPage', { isTab: false }] : undefined
}

/** Returns "frete-gratis" for "…/hotsite/frete-gratis/?utm_source=home". Empty if the link leads to no hot site of the store. */
function extractHotSiteName(link: string) {
  const folders = [`${Environment.searchSiteAddress}/hotsite/`, `${Environment.storeWebAddress}/hotsite/`]
  const folder = folders.find(address => link.includes(address))
  if (!folder) return ''
  const [, path = ''] = link.split(folder) // "frete-gratis/?utm_source=home"
  // removes the query, the anchor and a slash at the end: "frete-gratis"
  const name = path.replace(/\/?([?#].*)?$/, '')
  return decodeUriOrKeep(name)
}

/** Returns "serra circular" for a link that contains "busca?q=serra+circular". Undefined for a link without a search. */
function extractSearchTerm(link: string) {
  // Finds "serra+circular" in "https://…/busca?origem=home&q=serra+circular#topo". Unlike `new URL(link)`, it never throws: the
  // store may have entered an incomplete address.
  const [, term] = /busca\?(?:.*&)?q=([^&#]*)/.exec(link) ?? []
  return term === undefined ? undefined : decodeUriOrKeep(term.replaceAll('+', ' '))
}

function findProductOrCategoryPage(link: string, title: string): PageTarget | undefined {
  if (!link.startsWith(`${Environment.storeWebAddress}/`)) return
  const page = findPageForLink(new URL(link))
  if (!page) return
  const [name, params] = page
  if (name === 'ProductDetailPage') return page
  const isCategoryPage = ['SubCategoriePage', 'SubCategorieProductsPage', 'SectorProductsPage'].includes(name)
  // pass the banner's title, because a category page shows it as its heading
  return isCategoryPage ? ([name, { ...params, title }] as PageTarget) : undefined
}
