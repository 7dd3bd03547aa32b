import { fetchHotsitePPL } from '#/products/repository/hotSites'
import { addressOf } from '#/routes/address'
import { Tab } from '#/routes/NavigatorStateKVO'
import { pageAt } from '#/routes/pageAt'
import { type PageName, pages } from '#/routes/pages'
import { push } from '#/routes/stack'
import { Data } from './Data'
import { readLink, records } from './DeepLinkConfiguration'
import { LockApp } from './LockApp'
import { scope } from './scope'

export { readLink }

/** The records that open more than the page they name. The items come as they stand in the record. */
const openers: Record<string, (...items: string[]) => unknown> = {
  Parceiro: (partner = '', _clickTime, path) => {
    const record = path && readLink(location.origin + path)
    // the product of an exclusive price wants to know whose it is
    if (record) open(record[0] === 'Ppl' ? [...record, partner] : record)
  },
  hotSitePPL: openHotSite,
  Outlet: openOutlet,
  PushPrizeDraw: openPrizeDraw,
  Pagina: (name = '', address) => Object.hasOwn(pages, name) && openPage(name as PageName, address),
}

/** A link or a push message that arrives while the app runs. */
export function openRecord(record: string[] = []) {
  Data.recoverProductId = record
  openPendingLink()
}

/** Opens what the pending record names, once the checkout knows its partner. Where it names nothing the customer stays. */
export function openPendingLink() {
  const record = Data.recoverProductId
  if (!record.length || LockApp.isLockApp()) return
  scope.checkoutController.validateDeepLinks()
  Data.recoverProductId = []
  open(record)
}

function open([kind = '', ...items]: string[]) {
  if (Object.hasOwn(openers, kind)) return void openers[kind]!(...items)
  if (!Object.hasOwn(records, kind)) return
  const [page, ...parameters] = records[kind]!
  const params = Object.fromEntries(parameters.map((name, place) => [name, items[place]]))
  openPage(page, addressOf(page, params as never), page === 'ProductDetailPage' ? { partner: items[1] } : {})
}

/** The address tells whether the codes read. */
function openPage(page: PageName, address = addressOf(page, {} as never), more = {}) {
  if (!URL.canParse(address, location.origin)) return
  const [name, params] = pageAt(new URL(address, location.origin)) ?? []
  if (name === page) void push<PageName>(name, { ...params, ...more })
}

/** The exclusive-price hot site that is open now; of several the last. */
async function openHotSite() {
  const hotSite = (await fetchHotsitePPL()).value?.at(-1)
  if (hotSite) void push('PplHotSitePage', { id: hotSite.id })
}

function openOutlet() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  if (!habilitaOutlet) return
  if (habilitaSorteio) return push('OutletPage', { isTab: false })
  return scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

function openPrizeDraw() {
  if (!Data.genericConfig.habilitaSorteio) return
  return scope.navigatorState.changeTab(Tab.third, 'PrizeDrawPage', {}, { force: true, isGated: true })
}
