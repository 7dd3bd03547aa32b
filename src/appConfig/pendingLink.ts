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

/** Kinds of links for which it isn't enough to open a page with its parameters. Each function gets the values of the link. */
const openerByLinkKind = new Map<string, (...values: string[]) => unknown>([
  ['Parceiro', openPageOfPartnerLink],
  ['Pagina', openNamedPage],
  ['hotSitePPL', openHotSite],
  ['Outlet', openOutlet],
  ['PushPrizeDraw', openPrizeDraw],
])

/**
 * Opens the page of a parsed link or of a push message, which has the same form. Resolves when the page is open, or when it is
 * clear that it can't be opened.
 */
export function openParsedLink(link: string[] = []) {
  // if the app is locked, the link stays in this field, and the home opens it after the app has been unlocked
  Data.recoverProductId = link
  return openPendingLink()
}

/** Opens the page of the link in `Data.recoverProductId`. Before that, tells the checkout which partner has shared the link. */
export async function openPendingLink() {
  const link = Data.recoverProductId
  if (!link.length || LockApp.isLockApp()) return
  // reads the link in `Data.recoverProductId` and saves its partner, so this must run before the next line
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
  // the link contains the values in the order of the page's parameters
  const params = Object.fromEntries(parameters.map((name, index) => [name, values[index]]))
  const address = buildPageAddress(page, params as never)
  // in a link to a product, a partner's code may follow the product's code, and the page sends both to the service
  const extraParams = page === 'ProductDetailPage' ? { partner: values[1] } : {}
  openPageIfValid(page, address, extraParams)
}

/** Opens the page of a link that a partner has shared. Without an address, the link only names the partner. */
function openPageOfPartnerLink(partner = '', _clickTime = '', address = '') {
  const link = address ? parseLink(location.origin + address) : undefined
  if (!link) return
  const [kind] = link
  // the page sends the partner's code when it requests a product with an exclusive price
  return openPageOfLink(kind === 'Ppl' ? [...link, partner] : link)
}

/** Opens a page by its name. Does nothing if there is no such page, because a push message may contain any text. */
function openNamedPage(name = '', address?: string) {
  if (!Object.hasOwn(pages, name)) return
  const page = name as PageName
  // a page that needs parameters has no valid address without them, so it isn't opened
  openPageIfValid(page, address ?? buildPageAddress(page, {} as never))
}

/**
 * Opens a page with the parameters in its address, if they are valid. The address is parsed like a link on the web, which checks
 * the parameters and converts numbers: "/produto/1001" gives `{ productId: 1001 }`.
 */
function openPageIfValid(page: PageName, address: string, extraParams = {}) {
  if (!URL.canParse(address, location.origin)) return
  const url = new URL(address, location.origin)
  const [pageAtAddress, params] = findPageForLink(url) ?? []
  // with an invalid parameter, as in "/produto/abc", the address leads to another page or to none
  const areParamsValid = pageAtAddress === page
  if (areParamsValid) void push<PageName>(page, { ...params, ...extraParams })
}

// The functions below wait for a service, and open nothing if the customer has gone to another page meanwhile.

/** Opens the page with the exclusive prices of the current campaign. If several campaigns are open, the last one counts. */
async function openHotSite() {
  const pageId = stack.top?.id
  const { value: hotSites } = await fetchHotsitePPL()
  const lastHotSite = hotSites?.at(-1)
  const isSamePageOpen = stack.top?.id === pageId
  if (lastHotSite && isSamePageOpen) void push('PplHotSitePage', { id: lastHotSite.id })
}

async function openOutlet() {
  const canOpen = await canOpenCampaign('habilitaOutlet')
  if (!canOpen) return
  // during a prize draw, the third tab shows the draw, so the outlet opens as an ordinary page
  const isPrizeDrawOn = Data.genericConfig.habilitaSorteio
  if (isPrizeDrawOn) return void push('OutletPage', { isTab: false })
  // `force` opens a new page even if one is open already
  void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

async function openPrizeDraw() {
  const canOpen = await canOpenCampaign('habilitaSorteio')
  // opens a new page even if one is open already, and asks a guest to sign in first
  if (canOpen) void scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}

/** Returns true if the store has turned the campaign on and the customer is still on the same page. */
async function canOpenCampaign(campaign: 'habilitaOutlet' | 'habilitaSorteio') {
  if (Data.genericConfig[campaign]) return true
  // The store sends push messages about a campaign right after turning it on. The app's configuration may be older, so load it
  // again.
  const pageId = stack.top?.id
  await loadGenericConfig()
  // the customer may have opened another page meanwhile
  const isSamePageOpen = stack.top?.id === pageId
  return Data.genericConfig[campaign] && isSamePageOpen
}
