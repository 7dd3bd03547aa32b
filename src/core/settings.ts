/** What the build wrote into the page: the environment file and the app's version. */
const written = globalThis.document?.getElementById('environment')?.textContent
const values: Record<string, string | undefined> = written ? JSON.parse(written) : {}

export const DotEnv = {
  maybeGet: (key: string, fallback: string) => values[key] || fallback,
}

// A missing address reads "URL_X not found": the call then fails like one without a connection.
const setting = (key: string) => DotEnv.maybeGet(key, `${key} not found`)

export const appVersion = DotEnv.maybeGet('APP_VERSION', '0')

export const isAndroid = /android/i.test(globalThis.navigator?.userAgent ?? '')

export const Environment = {
  get urlClient() {
    return setting('URL_CLIENT')
  },
  get urlProduct() {
    return setting('URL_PRODUCT')
  },
  get urlCheckout() {
    return setting('URL_CHECKOUT')
  },
  get urlAux() {
    return setting('URL_API_AUX')
  },
  get urlFavorites() {
    return setting('URL_FAVORITES')
  },
  get urlSchedules() {
    return setting('URL_SCHEDULES')
  },
  get urlNeedHelp() {
    return setting('URL_NEED_HELP')
  },
  get urlGeneric() {
    return setting('URL_GENERIC')
  },
  get urlPix() {
    return setting('URL_PIX')
  },
  get urlGetBillet() {
    return setting('URL_GET_BILLET')
  },
  get urlBillet() {
    return setting('URL_BILLET')
  },
  get urlChaordics() {
    return setting('URL_CHAORDICS')
  },
  get utlAutoService() {
    return setting('URL_AUTO_SERVICE')
  },
  get urlZipCode() {
    return setting('URL_ZIPCODE')
  },
  get urlPoints() {
    return setting('URL_POINTS')
  },
  get urlOutlet() {
    return setting('URL_OUTLET')
  },
  get urlFreightDetail() {
    return setting('URL_FREIGHT_DETAIL')
  },
  get urlFlagCard() {
    return setting('URL_FLAG_CARD')
  },
  get urlBaseSocket() {
    return setting('URL_BASE_SOCKET')
  },
  get urlPublicAddress() {
    return setting('URL_PUBLIC_ADDRESS')
  },
  get urlSocialSignIn() {
    return setting('URL_SOCIAL_SIGN_IN')
  },
  get urlDocuments() {
    return setting('URL_DOCUMENTS')
  },
  get urlAnalytics() {
    return setting('URL_ANALYTICS')
  },

  get mixpanelToken() {
    return setting('MIXPANEL_TOKEN')
  },
  get bearerToken() {
    return setting('BEARER_TOKEN')
  },
  get cipherLoginKey() {
    return setting('CIPHER_LOGIN_KEY')
  },
  get cipherGeneralKey() {
    return setting('CIPHER_GENERAL_KEY')
  },
  get cipherLinkKey() {
    return setting('CIPHER_LINK_KEY')
  },
  get cipherIv() {
    return setting('CIPHER_IV')
  },
  get searchBase() {
    return setting('SEARCH_BASE')
  },
  get searchApiKey() {
    return setting('SEARCH_API_KEY')
  },
  get searchSecretKey() {
    return setting('SEARCH_SECRET_KEY')
  },
  get recommendationEventBase() {
    return setting('RECOMMENDATION_EVENT_BASE')
  },
  get billetAccessCode() {
    return setting('BILLET_ACCESS_CODE')
  },
  get serviceDeskCredentials() {
    return setting('SERVICE_DESK_CREDENTIALS')
  },

  get storeWebAddress() {
    return setting('STORE_WEB_ADDRESS')
  },
  get searchSiteAddress() {
    return setting('SEARCH_SITE_ADDRESS')
  },
  get imageHost() {
    return DotEnv.maybeGet('IMAGE_HOST', '')
  },
  get storeAppLink() {
    return setting('STORE_APP_LINK')
  },
  get privacyPolicyPage() {
    return setting('PRIVACY_POLICY_PAGE')
  },
  get postalSearchPage() {
    return setting('POSTAL_SEARCH_PAGE')
  },
  /** Where the store's people read what customers say, unless the app's configuration names another place. */
  get chatWebhook() {
    return setting('CHAT_WEBHOOK')
  },
  get campaignName() {
    return DotEnv.maybeGet('CAMPAIGN_NAME', 'Promoção')
  },
  get promotionPage() {
    return setting('PROMOTION_PAGE')
  },
  /** Pictures of a map; {z}, {x} and {y} stand for the place. */
  get mapTiles() {
    return setting('MAP_TILES')
  },
  /** The outside video engine's; without one a talk joins two tabs of one browser. */
  get videoAppId() {
    return DotEnv.maybeGet('VIDEO_APP_ID', '')
  },
  get warrantyVideo() {
    return setting('WARRANTY_VIDEO')
  },
  /** Each campaign of the home searches for one of the store's own brands. */
  get houseBrands() {
    return [
      { name: setting('HOUSE_BRAND_ONE'), picture: DotEnv.maybeGet('HOUSE_BRAND_ONE_PICTURE', '') },
      { name: setting('HOUSE_BRAND_TWO'), picture: DotEnv.maybeGet('HOUSE_BRAND_TWO_PICTURE', '') },
    ] as const
  },

  get parametersDefault() {
    return `channel=app&appVersion=${appVersion}&device=${isAndroid ? 'android' : 'ios'}`
  },
}
