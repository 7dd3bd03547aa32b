/*
 * Builds the table that leads from a host to the app that answers for it. `createService` mounts a
 * group of features at the root of a new Hono app and keeps the expected kind of token next to it,
 * so the table holds both what answers and how the caller must be checked. The features are
 * module-level objects that are created once on import, so a feature that is listed under two
 * hosts shares its data between them. `./documents/live` is imported without a name, only for what
 * it does while it loads.
 */
import { Hono } from 'hono'
import { records as analyticsRecords } from './analytics/records'
import { answerError } from './answerError'
import { affiliates } from './aux/affiliates'
import { billetLogs } from './aux/billetLogs'
import { savedCarts } from './aux/carts'
import { configurations } from './aux/configurations'
import { feedbacks } from './aux/feedbacks'
import { deviceLogins } from './aux/logins'
import { telephones } from './aux/places'
import { billetFiles, billets } from './billet/billets'
import { brands } from './card-brand/brands'
import { chatWebhook } from './chat/webhook'
import { discounts } from './checkout/discounts'
import { lines } from './checkout/lines'
import { listToCart } from './checkout/listToCart'
import { luckyNumbers } from './checkout/luckyNumbers'
import { pastOrders } from './checkout/pastOrders'
import { payments } from './checkout/payments'
import { paymentsPage } from './checkout/paymentsPage'
import { placement } from './checkout/placement'
import { resume } from './checkout/resume'
import { selfService } from './checkout/selfService'
import { customerVouchers } from './checkout/vouchers'
import { boughtWarranties } from './checkout/warranties'
import { accounts } from './client/accounts'
import { addresses } from './client/addresses'
import { membership } from './client/affiliates'
import { cards } from './client/cards'
import { companies } from './client/companies'
import { favorites } from './client/favorites'
import { invoiceData } from './client/invoiceData'
import { mailboxPage } from './client/mailbox'
import { notifications } from './client/notifications'
import { passwords } from './client/passwords'
import { personalData } from './client/personalData'
import { photoFiles, photos } from './client/photos'
import { privacy } from './client/privacy'
import { profession } from './client/professions'
import { records } from './client/records'
import { signIn } from './client/signIn'
import { socialProvider } from './client/socialProvider'
import { documents } from './documents/collections'
import './documents/live'
import { kits } from './favorites/kits'
import { lists } from './favorites/lists'
import { freight } from './freight/freight'
import { physicalStores } from './generic/stores'
import { switches } from './generic/switches'
import { outletOffers } from './outlet/offers'
import { pixCharges } from './pix/charges'
import { statement } from './points/statement'
import { banners } from './product/banners'
import { cartCompanions, cartRecommendations } from './product/cartRecommendations'
import { categoryLists } from './product/categories'
import { financing } from './product/financing'
import { kitPrice } from './product/kitPrice'
import { listings } from './product/listings'
import { productDetail } from './product/productDetail'
import { ratings } from './product/ratings'
import { sellerPages } from './product/sellers'
import { showcaseClicks, showcases } from './product/showcases'
import { specialists } from './product/specialists'
import { stockAlerts } from './product/stockAlerts'
import { publicAddress } from './publicAddress'
import { events as recommendationEvents } from './recommendations/events'
import { schedules } from './schedules/meetings'
import { specialistRoom } from './schedules/specialist'
import { brandBanner } from './search/brandBanner'
import { search } from './search/search'
import { serviceDesk } from './serviceDesk'
import { contactCreation } from './serviceDesk/contacts'
import { storeSite } from './site/promotion'
import { places } from './zipcode/places'

/** Combines the features of one service. `token` says how the service expects the store's token: see `callService`. */
function createService(token: 'store' | 'aux' | 'none', ...features: Hono[]) {
  // Each service gets its own app, so two services can use the same path without a conflict. The
  // error handler is set on this outer app: an error that is thrown in a feature without a handler
  // of its own ends up in `answerError`, while a feature that sets its own `onError` keeps it.
  const app = new Hono().onError(answerError)
  // The order of the features matters. When two of them match the same method and path, the one
  // that is mounted first answers: `places` has the route `/:zipCode`, so a feature after it would
  // not get a GET request with a single path segment. A middleware for all paths also runs for the
  // features that are mounted after it. `serviceDesk` checks its login that way, so a feature
  // behind it in the same service would ask for that login too. `route` copies the routes that
  // exist at this moment, so a feature must be complete when it is imported.
  for (const feature of features) app.route('/', feature)
  // The token is only passed on here, not checked, so a request that goes straight to `app` skips
  // that check. `need-help` and `auto-service` get separate apps around the same `serviceDesk`: a
  // product that is added to a ticket at one address is found by a query at the other.
  return { token, app }
}

/** The services by their host in the environment file, without ".sandbox". */
export const services: Record<string, ReturnType<typeof createService>> = {
  aux: createService(
    'aux',
    affiliates,
    billetLogs,
    savedCarts,
    configurations,
    deviceLogins,
    feedbacks,
    notifications,
    telephones,
  ),
  generic: createService('store', physicalStores, switches),
  client: createService(
    'store',
    accounts,
    addresses,
    companies,
    contactCreation,
    invoiceData,
    membership,
    passwords,
    personalData,
    photos,
    privacy,
    profession,
    records,
    signIn,
    stockAlerts,
  ),
  product: createService(
    'store',
    brandBanner,
    cartRecommendations,
    categoryLists,
    financing,
    kitPrice,
    listings,
    productDetail,
    ratings,
    banners,
    sellerPages,
    showcases,
  ),
  checkout: createService(
    'store',
    boughtWarranties,
    customerVouchers,
    discounts,
    luckyNumbers,
    lines,
    pastOrders,
    payments,
    placement,
    resume,
    selfService,
    cards,
    cartCompanions,
  ),
  'card-brand': createService('store', brands),
  pix: createService('store', pixCharges),
  billet: createService('store', billets),
  'get-billet': createService('store', billetFiles),
  favorites: createService('store', kits, listToCart, lists, favorites),
  freight: createService('store', freight),
  outlet: createService('store', outletOffers),
  zipcode: createService('store', places),
  points: createService('store', statement),
  schedules: createService('store', schedules, specialists),
  search: createService('none', search),
  'need-help': createService('none', serviceDesk),
  'auto-service': createService('none', serviceDesk),
  chat: createService('none', chatWebhook),
  mailbox: createService('none', mailboxPage),
  'payment-status': createService('none', paymentsPage),
  photos: createService('none', photoFiles),
  social: createService('none', socialProvider),
  specialist: createService('none', specialistRoom),
  'www.torvale': createService('none', storeSite),
  recommendations: createService('none', recommendationEvents, showcaseClicks),
  analytics: createService('none', analyticsRecords),
  documents: createService('none', documents),
  'public-address': createService('none', publicAddress),
}
