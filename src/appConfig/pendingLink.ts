import { fetchHotsitePPL } from '#/products/repository/hotSites'
import { buildAddress } from '#/routes/address'
import { findPageForLink } from '#/routes/findPageForLink'
import { Tab } from '#/routes/NavigatorStateKVO'
import { type PageName, pages } from '#/routes/pages'
import { push, stack } from '#/routes/stack'
import { loadGenericConfig } from './configurations'
import { Data } from './Data'
import { pageByRecordKind, parseLink } from './DeepLinkConfiguration'
import { LockApp } from './LockApp'
import { scope } from './scope'

export { parseLink }

/** The records that open more than the page they name. The items come as they stand in the record. */
const openerByRecordKind: Record<string, (...items: string[]) => unknown> = {
  Parceiro: (partner = '', _clickTime, path) => {
    const record = path && parseLink(location.origin + path)
    // the product of an exclusive price wants to know whose it is
    return record && openRecordTarget(record[0] === 'Ppl' ? [...record, partner] : record)
  },
  hotSitePPL: openHotSite,
  Outlet: openOutlet,
  PushPrizeDraw: openPrizeDraw,
  Pagina: (name = '', address) => Object.hasOwn(pages, name) && openPage(name as PageName, address),
}

/** What a link or a push message names. Resolves once its page is opened, or can't be. */
export function openLinkRecord(record: string[] = []) {
  Data.recoverProductId = record
  return openPendingLink()
}

/** Opens what the pending record names, once the checkout knows its partner. Where it names nothing the customer stays. */
export async function openPendingLink() {
  const record = Data.recoverProductId
  if (!record.length || LockApp.isLockApp()) return
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  await openRecordTarget(record)
}

function openRecordTarget([kind = '', ...items]: string[]) {
  if (Object.hasOwn(openerByRecordKind, kind)) return openerByRecordKind[kind]!(...items)
  if (!Object.hasOwn(pageByRecordKind, kind)) return
  const [page, ...parameters] = pageByRecordKind[kind]!
  const params = Object.fromEntries(parameters.map((name, place) => [name, items[place]]))
  openPage(page, buildAddress(page, params as never), page === 'ProductDetailPage' ? { partner: items[1] } : {})
}

/** The address tells whether the codes read. */
function openPage(page: PageName, address = buildAddress(page, {} as never), more = {}) {
  if (!URL.canParse(address, location.origin)) return
  const [name, params] = findPageForLink(new URL(address, location.origin)) ?? []
  if (name === page) void push<PageName>(name, { ...params, ...more })
}

// What has to be asked for opens only over the page that the link has found: nobody is led away from another.

/** The exclusive-price hot site that is open now; of several the last. */
async function openHotSite() {
  const page = stack.top?.id
  const hotSite = (await fetchHotsitePPL()).value?.at(-1)
  if (hotSite && stack.top?.id === page) void push('PplHotSitePage', { id: hotSite.id })
}

async function openOutlet() {
  if (!(await isCampaignOn('habilitaOutlet'))) return
  if (Data.genericConfig.habilitaSorteio) void push('OutletPage', { isTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

async function openPrizeDraw() {
  if (!(await isCampaignOn('habilitaSorteio'))) return
  void scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}

/** The store turns a campaign on and then tells its customers: the app may not have heard of it yet. */
async function isCampaignOn(campaign: 'habilitaOutlet' | 'habilitaSorteio') {
  if (Data.genericConfig[campaign]) return true
  const page = stack.top?.id
  await loadGenericConfig()
  return Data.genericConfig[campaign] && stack.top?.id === page
}
