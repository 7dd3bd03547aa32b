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

/** The kinds of record that do more than open a page. Each function gets the items of the record. */
const openerByLinkKind: Record<string, (...items: string[]) => unknown> = {
  Parceiro: (partner = '', _clickTime, address) => {
    const record = address && parseLink(location.origin + address)
    // a product with an exclusive price is requested together with the partner's code
    return record && openPageOfLinkKind(record[0] === 'Ppl' ? [...record, partner] : record)
  },
  hotSitePPL: openHotSite,
  Outlet: openOutlet,
  PushPrizeDraw: openPrizeDraw,
  Pagina: (name = '', address) => Object.hasOwn(pages, name) && openPageIfValid(name as PageName, address),
}

/** Opens the page of a link or a push message. Resolves when it is open, or when it is clear that it can't be opened. */
export function openParsedLink(record: string[] = []) {
  Data.recoverProductId = record
  return openPendingLink()
}

/** Passes the partner in the pending record to the checkout, then opens the record's page, if it has one. */
export async function openPendingLink() {
  const record = Data.recoverProductId
  if (!record.length || LockApp.isLockApp()) return
  // reads the pending record, so it must run before that is cleared
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  await openPageOfLinkKind(record)
}

function openPageOfLinkKind([kind = '', ...items]: string[]) {
  if (Object.hasOwn(openerByLinkKind, kind)) return openerByLinkKind[kind]!(...items)
  if (!Object.hasOwn(pageByLinkKind, kind)) return
  const [page, ...parameters] = pageByLinkKind[kind]!
  const params = Object.fromEntries(parameters.map((name, index) => [name, items[index]]))
  openPageIfValid(page, buildPageAddress(page, params as never), page === 'ProductDetailPage' ? { partner: items[1] } : {})
}

/** Opens a page by its address, because `findPageForLink` checks the parameters. If they are wrong, nothing opens. */
function openPageIfValid(page: PageName, address = buildPageAddress(page, {} as never), extraParams = {}) {
  if (!URL.canParse(address, location.origin)) return
  const [name, params] = findPageForLink(new URL(address, location.origin)) ?? []
  if (name === page) void push<PageName>(name, { ...params, ...extraParams })
}

// These functions wait for a service first. If the customer has gone to another page meanwhile, they open nothing.

/** Opens the page with the exclusive prices of the current campaign. If there are several, it is the last one. */
async function openHotSite() {
  const pageId = stack.top?.id
  const hotSite = (await fetchHotsitePPL()).value?.at(-1)
  if (hotSite && stack.top?.id === pageId) void push('PplHotSitePage', { id: hotSite.id })
}

async function openOutlet() {
  if (!(await canOpenCampaign('habilitaOutlet'))) return
  if (Data.genericConfig.habilitaSorteio) void push('OutletPage', { isTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

async function openPrizeDraw() {
  if (!(await canOpenCampaign('habilitaSorteio'))) return
  void scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}

/**
 * Tells whether a campaign is on and the customer is still on the same page. If it seems to be off, loads the store's switches
 * again: the store sends its messages right after it has turned a campaign on.
 */
async function canOpenCampaign(campaign: 'habilitaOutlet' | 'habilitaSorteio') {
  if (Data.genericConfig[campaign]) return true
  const pageId = stack.top?.id
  await loadGenericConfig()
  return Data.genericConfig[campaign] && stack.top?.id === pageId
}
