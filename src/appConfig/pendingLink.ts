import { fetchHotsitePPL } from '#/products/repository/hotSites'
import { buildPageAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import { Tab } from '#/routes/NavigatorStateKVO'
import { type PageName, pages } from '#/routes/pages'
import { push, stack } from '#/routes/stack'
import { loadGenericConfig } from './configurations'
import { Data } from './Data'
import { pageByLinkKind, parseLink } from './DeepLinkConfiguration'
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
  ['hotSitePPL', openLastHotSite],
  ['Outlet', openOutlet],
  ['PushPrizeDraw', openPrizeDraw],
])

/**
 * Opens the page of a parsed link or of a push message, which has the same form. Resolves when the page is open, or when it is
 * clear that it can't be opened.
 */
export function openParsedLink(link: string[] = []) {
  // In spite of its name, this field holds a link. If the app is locked, the link stays there, and the home opens it after the
  // app has been unlocked.
  Data.recoverProductId = link
  return openPendingLink()
}

/** Opens the page of the link in `Data.recoverProductId`. Before that, tells the checkout which partner has shared the link. */
export async function openPendingLink() {
  const link = Data.recoverProductId
  if (!link.length || LockApp.isLockApp()) return
  // Saves the partner who has shared the link. This function reads the link from `Data.recoverProductId`, so call it before that
  // is emptied.
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  await openPageOfLink(link)
}

function openPageOfLink([kind = '', ...values]: string[]) {
  const openSpecialPage = openerByLinkKind.get(kind)
  if (openSpecialPage) return openSpecialPage(...values)
  const target = pageByLinkKind.get(kind)
  if (!target) return
  const { page, parameters } = target
  const params = Object.fromEntries(parameters.map((name, index) => [name, values[index]]))
  // The values may come from a push message, and be invalid. So build an address: its parameters are checked when it is opened.
  const address = buildPageAddress(page, params as never)
  // in a link to a product, a partner's code may follow the product's code, and the page sends both to the service
  const [, partner] = values
  openPageWithParamsFromAddress(page, address, page === 'ProductDetailPage' ? { partner } : {})
}

function openPageOfPartnerLink(partner = '', _clickTime = '', address = '') {
  // `address` is empty for a link to the home, such as "/?utm_source=ANA7": it only names the partner, so no page opens
  if (!address) return
  const link = parseLink(location.origin + address)
  if (!link) return
  const [kind] = link
  // "Ppl" opens a product with an exclusive price. The page sends the partner's code when it requests the product.
  return openPageOfLink(kind === 'Ppl' ? [...link, partner] : link)
}

/** Opens a page by its name. Does nothing if there is no such page, because a push message may contain any text. */
function openNamedPage(name = '', address?: string) {
  if (!Object.hasOwn(pages, name)) return
  const page = name as PageName
  // The link of a page without parameters contains no address, so build it. If the page does need parameters, the address that is
  // built here lacks them, and the page doesn't open.
  const addressWithoutParams = buildPageAddress(page, {} as never)
  openPageWithParamsFromAddress(page, address ?? addressWithoutParams)
}

/** Reads the parameters from the address and opens the page with them. Does nothing if one of them is invalid. */
function openPageWithParamsFromAddress(page: PageName, address: string, extraParams = {}) {
  if (!URL.canParse(address, location.origin)) return
  // reads the parameters from the address and converts numbers: "/produto/1001" gives `{ productId: 1001 }`
  const [pageAtAddress, params] = findPageForLink(new URL(address, location.origin)) ?? []
  // with an invalid parameter, as in "/produto/abc", the address leads to another page or to none
  if (pageAtAddress !== page) return
  void push<PageName>(page, { ...params, ...extraParams })
}

// The functions below wait for a service, and open nothing if the customer has gone to another page meanwhile.

/** Opens a hot site, a page with exclusive prices. If the service lists several, the last one counts. */
async function openLastHotSite() {
  const pageId = stack.top?.id
  const { value: hotSites } = await fetchHotsitePPL()
  const lastHotSite = hotSites?.at(-1)
  const isSamePageOpen = stack.top?.id === pageId
  if (lastHotSite && isSamePageOpen) void push('PplHotSitePage', { id: lastHotSite.id })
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
  // the store sends push messages about a campaign right after turning it on, so the app's configuration may be older
  const pageId = stack.top?.id
  await loadGenericConfig()
  // if the customer has opened another page during the request, the campaign's page must not cover it
  const isSamePageOpen = stack.top?.id === pageId
  return Data.genericConfig[campaign] && isSamePageOpen
}
