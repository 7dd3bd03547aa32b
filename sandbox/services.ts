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

/** One service: which header must carry the store's fixed token, and a small app for each feature. */
function service(token: 'store' | 'aux' | 'none', ...features: Hono[]) {
  const app = new Hono().onError(answerError)
  for (const feature of features) app.route('/', feature)
  return { token, app }
}

/** Each service by the first word of its host in the environment file. */
export const services: Record<string, ReturnType<typeof service>> = {
  aux: service('aux', affiliates, billetLogs, savedCarts, configurations, deviceLogins, feedbacks, notifications, telephones),
  generic: service('store', physicalStores, switches),
  client: service(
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
  product: service(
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
  checkout: service(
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
  'card-brand': service('store', brands),
  pix: service('store', pixCharges),
  billet: service('store', billets),
  'get-billet': service('store', billetFiles),
  favorites: service('store', kits, listToCart, lists, favorites),
  freight: service('store', freight),
  outlet: service('store', outletOffers),
  zipcode: service('store', places),
  points: service('store', statement),
  schedules: service('store', schedules, specialists),
  search: service('none', search),
  'need-help': service('none', serviceDesk),
  'auto-service': service('none', serviceDesk),
  chat: service('none', chatWebhook),
  mailbox: service('none', mailboxPage),
  'payment-status': service('none', paymentsPage),
  photos: service('none', photoFiles),
  social: service('none', socialProvider),
  specialist: service('none', specialistRoom),
  'www.torvale': service('none', storeSite),
  recommendations: service('none', recommendationEvents, showcaseClicks),
  analytics: service('none', analyticsRecords),
  documents: service('none', documents),
  'public-address': service('none', publicAddress),
}
