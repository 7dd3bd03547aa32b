const environmentJson = globalThis.document?.getElementById('environment')?.textContent
/** The settings from the environment file, and the app's version. The build writes them into the page. */
export const settings: Record<string, string | undefined> = environmentJson ? JSON.parse(environmentJson) : {}

const DotEnv = {
  maybeGet: (key: string, fallback: string) => settings[key] || fallback,
}

/** A missing setting gets the text "URL_CLIENT not found". A request to such an address fails as it does without network. */
const setting = (key: string) => DotEnv.maybeGet(key, `${key} not found`)

export const appVersion = DotEnv.maybeGet('APP_VERSION', '0')

export const isAndroid = /android/i.test(globalThis.navigator?.userAgent ?? '')

export const Environment = {
  urlClient: setting('URL_CLIENT'),
  urlProduct: setting('URL_PRODUCT'),
  urlCheckout: setting('URL_CHECKOUT'),
  urlAux: setting('URL_API_AUX'),
  urlFavorites: setting('URL_FAVORITES'),
  urlSchedules: setting('URL_SCHEDULES'),
  urlNeedHelp: setting('URL_NEED_HELP'),
  urlGeneric: setting('URL_GENERIC'),
  urlPix: setting('URL_PIX'),
  urlGetBillet: setting('URL_GET_BILLET'),
  urlBillet: setting('URL_BILLET'),
  urlChaordics: setting('URL_CHAORDICS'),
  utlAutoService: setting('URL_AUTO_SERVICE'),
  urlZipCode: setting('URL_ZIPCODE'),
  urlPoints: setting('URL_POINTS'),
  urlOutlet: setting('URL_OUTLET'),
  urlFreightDetail: setting('URL_FREIGHT_DETAIL'),
  urlFlagCard: setting('URL_FLAG_CARD'),
  urlBaseSocket: setting('URL_BASE_SOCKET'),
  urlPublicAddress: setting('URL_PUBLIC_ADDRESS'),
  urlSocialSignIn: setting('URL_SOCIAL_SIGN_IN'),
  urlDocuments: setting('URL_DOCUMENTS'),
  urlAnalytics: setting('URL_ANALYTICS'),

  mixpanelToken: setting('MIXPANEL_TOKEN'),
  bearerToken: setting('BEARER_TOKEN'),
  cipherLoginKey: setting('CIPHER_LOGIN_KEY'),
  cipherGeneralKey: setting('CIPHER_GENERAL_KEY'),
  cipherLinkKey: setting('CIPHER_LINK_KEY'),
  cipherIv: setting('CIPHER_IV'),
  searchBase: setting('SEARCH_BASE'),
  searchApiKey: setting('SEARCH_API_KEY'),
  searchSecretKey: setting('SEARCH_SECRET_KEY'),
  recommendationEventBase: setting('RECOMMENDATION_EVENT_BASE'),
  billetAccessCode: setting('BILLET_ACCESS_CODE'),
  serviceDeskCredentials: setting('SERVICE_DESK_CREDENTIALS'),

  storeWebAddress: setting('STORE_WEB_ADDRESS'),
  searchSiteAddress: setting('SEARCH_SITE_ADDRESS'),
  imageHost: DotEnv.maybeGet('IMAGE_HOST', ''),
  storeAppLink: setting('STORE_APP_LINK'),
  privacyPolicyPage: setting('PRIVACY_POLICY_PAGE'),
  postalSearchPage: setting('POSTAL_SEARCH_PAGE'),
  /** Receives what customers write about the app, unless `AppConfigModel` has another address (`urlWebHookFeedback`). */
  chatWebhook: setting('CHAT_WEBHOOK'),
  campaignName: DotEnv.maybeGet('CAMPAIGN_NAME', 'Promoção'),
  promotionPage: setting('PROMOTION_PAGE'),
  /** The address of the map's pictures. The map replaces {z}, {x} and {y} with the zoom level and the position. */
  mapTiles: setting('MAP_TILES'),
  /** The app's id at the video service. Without it, a video call only connects two tabs of the same browser. */
  videoAppId: DotEnv.maybeGet('VIDEO_APP_ID', ''),
  warrantyVideo: setting('WARRANTY_VIDEO'),
  /** The store's own brands. The home has a banner for each one, which opens a search for it. */
  houseBrands: [
    { name: setting('HOUSE_BRAND_ONE'), picture: DotEnv.maybeGet('HOUSE_BRAND_ONE_PICTURE', '') },
    { name: setting('HOUSE_BRAND_TWO'), picture: DotEnv.maybeGet('HOUSE_BRAND_TWO_PICTURE', '') },
  ] as const,

  parametersDefault: `channel=app&appVersion=${appVersion}&device=${isAndroid ? 'android' : 'ios'}`,
}
