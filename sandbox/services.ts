import { Hono } from 'hono'
import { records as analyticsRecords } from './analytics/records'
import { affiliates } from './aux/affiliates'
import { billetLogs } from './aux/billetLogs'
import { savedCarts } from './aux/carts'
import { configurations } from './aux/configurations'
import { deviceLogins } from './aux/logins'
import { billetFiles, billets } from './billet/billets'
import { brands } from './card-brand/brands'
import { discounts } from './checkout/discounts'
import { lines } from './checkout/lines'
import { listToCart } from './checkout/listToCart'
import { payments } from './checkout/payments'
import { placement } from './checkout/placement'
import { resume } from './checkout/resume'
import { customerVouchers } from './checkout/vouchers'
import { accounts } from './client/accounts'
import { addresses } from './client/addresses'
import { cards } from './client/cards'
import { companies } from './client/companies'
import { favorites } from './client/favorites'
import { invoiceData } from './client/invoiceData'
import { mailboxPage } from './client/mailbox'
import { notifications } from './client/notifications'
import { passwords } from './client/passwords'
import { privacy } from './client/privacy'
import { records } from './client/records'
import { signIn } from './client/signIn'
import { socialProvider } from './client/socialProvider'
import { documents } from './documents/collections'
import { lists } from './favorites/lists'
import { freight } from './freight/freight'
import { switches } from './generic/switches'
import { pixCharges } from './pix/charges'
import { banners } from './product/banners'
import { cartCompanions, cartRecommendations } from './product/cartRecommendations'
import { categoryLists } from './product/categories'
import { financing } from './product/financing'
import { listings } from './product/listings'
import { productDetail } from './product/productDetail'
import { ratings } from './product/ratings'
import { showcaseClicks, showcases } from './product/showcases'
import { specialists } from './product/specialists'
import { stockAlerts } from './product/stockAlerts'
import { publicAddress } from './publicAddress'
import { events as recommendationEvents } from './recommendations/events'
import { brandBanner } from './search/brandBanner'
import { search } from './search/search'

/** One service: which header must carry the store's fixed token, and a small app for each feature. */
function service(token: 'store' | 'aux' | 'none', ...features: Hono[]) {
  const app = new Hono()
  for (const feature of features) app.route('/', feature)
  return { token, app }
}

/** Each service by the first word of its host in the environment file. */
export const services: Record<string, ReturnType<typeof service>> = {
  aux: service('aux', affiliates, billetLogs, savedCarts, configurations, deviceLogins, notifications),
  generic: service('store', switches),
  client: service('store', accounts, addresses, companies, invoiceData, passwords, privacy, records, signIn, stockAlerts),
  product: service(
    'store',
    brandBanner,
    cartRecommendations,
    categoryLists,
    financing,
    listings,
    productDetail,
    ratings,
    banners,
    showcases,
  ),
  checkout: service('store', customerVouchers, discounts, lines, payments, placement, resume, cards, cartCompanions),
  'card-brand': service('store', brands),
  pix: service('store', pixCharges),
  billet: service('store', billets),
  'get-billet': service('store', billetFiles),
  favorites: service('store', listToCart, lists, favorites),
  freight: service('store', freight),
  zipcode: service('store'),
  schedules: service('store', specialists),
  search: service('none', search),
  mailbox: service('none', mailboxPage),
  social: service('none', socialProvider),
  recommendations: service('none', recommendationEvents, showcaseClicks),
  analytics: service('none', analyticsRecords),
  documents: service('none', documents),
  'public-address': service('none', publicAddress),
}
