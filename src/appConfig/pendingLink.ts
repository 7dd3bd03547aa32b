import { fetchHotsitePPL } from '#/products/repository/hotSites'
import { buildPageAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import { Tab } from '#/routes/NavigatorStateKVO'
import { type PageName, pages } from '#/routes/pages'
import { push, stack } from '#/routes/stack'
import { loadGenericConfig } from './configurations'
import { Data } from './Data'
import { type LinkTarget, pageByLinkKind, parseLink } from './DeepLinkConfiguration'
import { LockApp } from './LockApp'
import { scope } from './scope'

export { parseLink }

/**
 * Functions for the kinds of links that need more than a page with parameters. For example, an outlet link is checked against the
 * store's settings first. Each function gets the parts of the parsed link that follow its kind.
 */
const openerByLinkKind = new Map<string, (...values: string[]) => unknown>([
  ['Parceiro', openPageOfPartnerLink],
  ['Pagina', openNamedPage],
  ['hotSitePPL', openCurrentHotSite],
  ['Outlet', openOutlet],
  ['PushPrizeDraw', openPrizeDraw],
])

/**
 * Opens the page of a parsed link or of a push message, which has the same form. Resolves when the page is open, or when it is
 * clear that it can't be opened.
 */
export function openParsedLink(link: string[] = []) {
  Data.recoverProductId = link // in spite of its name, this field holds the link whose page must still be opened
  return openPendingLink() // if the app is locked, the link stays in the field, and the home opens it after the app is unlocked
}

/** Opens the page of the link in `Data.recoverProductId`. Before that, tells the checkout which partner has shared the link. */
export async function openPendingLink() {
  const link = Data.recoverProductId
  if (!link.length || LockApp.isLockApp()) return
  // saves the partner who has shared the link; it reads `Data.recoverProductId`, so empty that field only afterwards
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  await openPageOfLink(link)
}

function openPageOfLink([kind = '', ...values]: string[]) {
  const openSpecialPage = openerByLinkKind.get(kind)
  if (openSpecialPage) return openSpecialPage(...values)
  const target = pageByLinkKind.get(kind)
  if (target) openPageWithValues(target, values)
}

function openPageWithValues({ page, parameters }: LinkTarget, values: string[]) {
  // Values from a push message may be invalid. So build an address from them, because opening an address checks its parameters.
  const params = Object.fromEntries(parameters.map((name, index) => [name, values[index]]))
  const address = buildPageAddress(page, params)
  if (page !== 'ProductDetailPage') return openPageAtAddress(page, address)
  const partner = values[parameters.length] // if a partner has shared the link, their code follows the parameters
  openPageAtAddress(page, address, { partner }) // the page sends the code to the service
}

function openPageOfPartnerLink(partner = '', _clickTime = '', address = '') {
  const link = parseLink(location.origin + address)
  if (!link) return // a link such as "/?utm_source=ANA7" only names the partner, so no page opens
  const [kind] = link
  const isProductWithExclusivePrice = kind === 'Ppl'
  // the page of a product with an exclusive price sends the partner's code to the service, so add the code to the link
  return openPageOfLink(isProductWithExclusivePrice ? [...link, partner] : link)
}

/** Opens a page by its name. Does nothing if there is no such page, because a push message may contain any text. */
function openNamedPage(name = '', address?: string) {
  if (!Object.hasOwn(pages, name)) return
  const page = name as PageName
  // A link may contain only the page's name. The address that is built from the name lacks parameters, so it opens only a page
  // that needs none.
  openPageAtAddress(page, address ?? buildPageAddress(page, {}))
}

/** Opens the page with the parameters in the address. Does nothing if one of them is missing or invalid. */
function openPageAtAddress(page: PageName, address: string, extraParams = {}) {
  const params = readPageParams(page, address)
  if (params) void push<PageName>(page, { ...params, ...extraParams })
}

/** Returns `{ productId: 1001 }` for "/produto/1001". Returns undefined if the address doesn't lead to the given page. */
function readPageParams(page: PageName, address: string) {
  if (!URL.canParse(address, location.origin)) return undefined
  const [pageAtAddress, params] = findPageForLink(new URL(address, location.origin)) ?? []
  const areParamsValid = pageAtAddress === page // "/produto/abc" leads to no product, but to another page or to none
  return areParamsValid ? params : undefined
}

// The functions below wait for a service, and open nothing if the customer has gone to another page meanwhile.

/** Opens the page with the exclusive prices of the current campaign, the "hot site". */
async function openCurrentHotSite() {
  const pageId = stack.top?.id
  const { value: currentHotSites } = await fetchHotsitePPL()
  const hotSite = currentHotSites?.at(-1) // if there are several, the last one in the service's list counts
  const isSamePageOpen = stack.top?.id === pageId
  if (hotSite && isSamePageOpen) void push('PplHotSitePage', { id: hotSite.id })
}

async function openOutlet() {
  const canOpen = await canOpenCampaignPage('habilitaOutlet')
  if (!canOpen) return
  // during a prize draw, the third tab shows the draw, so the outlet opens as an ordinary page
  const isPrizeDrawOn = Data.genericConfig.habilitaSorteio
  if (isPrizeDrawOn) return void push('OutletPage', { isTab: false })
  // `force` opens a new outlet page even if the customer has already opened one
  void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

async function openPrizeDraw() {
  const canOpen = await canOpenCampaignPage('habilitaSorteio')
  // `force` opens a new prize draw page even if the customer has already opened one. `isGated` asks a guest to sign in first.
  if (canOpen) void scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}

/** Returns true if the store has turned the campaign on. Loads the configuration again if the saved one doesn't say so. */
async function canOpenCampaignPage(campaign: 'habilitaOutlet' | 'habilitaSorteio') {
  if (Data.genericConfig[campaign]) return true
  const pageId = stack.top?.id
  // the campaign may have begun after the configuration was loaded, so load the configuration again
  await loadGenericConfig()
  // if the customer has opened another page during the request, the campaign's page must not cover it
  const isSamePageOpen = stack.top?.id === pageId
  return isSamePageOpen && Data.genericConfig[campaign]
}
