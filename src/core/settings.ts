const environmentJson = globalThis.document?.getElementById('environment')?.textContent
/** The settings from the environment file, and the app's version. The build writes them into the page. */
export const settings: Record<string, string | undefined> = environmentJson ? JSON.parse(environmentJson) : {}

const DotEnv = {
  maybeGet: (key: string, fallback: string) => settings[key] || fallback,
}

/** Returns a setting. If a service's address is missing, returns "URL_CLIENT not found", and requests to it throw `NoAnswer`. */
const getSetting = (key: string) => DotEnv.maybeGet(key, `${key} not found`)

export const appVersion = DotEnv.maybeGet('APP_VERSION', '0')

export const isAndroid = /android/i.test(globalThis.navigator?.userAgent ?? '')

export const Environment = {
  urlClient: getSetting('URL_CLIENT'),
  urlProduct: getSetting('URL_PRODUCT'),
  urlCheckout: getSetting('URL_CHECKOUT'),
  urlAux: getSetting('URL_API_AUX'),
  urlFavorites: getSetting('URL_FAVORITES'),
  urlSchedules: getSetting('URL_SCHEDULES'),
  urlNeedHelp: getSetting('URL_NEED_HELP'),
  urlGeneric: getSetting('URL_GENERIC'),
  urlPix: getSetting('URL_PIX'),
  urlGetBillet: getSetting('URL_GET_BILLET'),
  urlBillet: getSetting('URL_BILLET'),
  urlChaordics: getSetting('URL_CHAORDICS'),
  utlAutoService: getSetting('URL_AUTO_SERVICE'),
  urlZipCode: getSetting('URL_ZIPCODE'),
  urlPoints: getSetting('URL_POINTS'),
  urlOutlet: getSetting('URL_OUTLET'),
  urlFreightDetail: getSetting('URL_FREIGHT_DETAIL'),
  urlFlagCard: getSetting('URL_FLAG_CARD'),
  urlBaseSocket: getSetting('URL_BASE_SOCKET'),
  urlPublicAddress: getSetting('URL_PUBLIC_ADDRESS'),
  urlSocialSignIn: getSetting('URL_SOCIAL_SIGN_IN'),
  urlDocuments: getSetting('URL_DOCUMENTS'),
  urlAnalytics: getSetting('URL_ANALYTICS'),

  mixpanelToken: getSetting('MIXPANEL_TOKEN'),
  bearerToken: getSetting('BEARER_TOKEN'),
  cipherLoginKey: getSetting('CIPHER_LOGIN_KEY'),
  cipherGeneralKey: getSetting('CIPHER_GENERAL_KEY'),
  cipherLinkKey: getSetting('CIPHER_LINK_KEY'),
  cipherIv: getSetting('CIPHER_IV'),
  searchBase: getSetting('SEARCH_BASE'),
  searchApiKey: getSetting('SEARCH_API_KEY'),
  searchSecretKey: getSetting('SEARCH_SECRET_KEY'),
  recommendationEventBase: getSetting('RECOMMENDATION_EVENT_BASE'),
  billetAccessCode: getSetting('BILLET_ACCESS_CODE'),
  serviceDeskCredentials: getSetting('SERVICE_DESK_CREDENTIALS'),

  storeWebAddress: getSetting('STORE_WEB_ADDRESS'),
  searchSiteAddress: getSetting('SEARCH_SITE_ADDRESS'),
  imageHost: DotEnv.maybeGet('IMAGE_HOST', ''),
  storeAppLink: getSetting('STORE_APP_LINK'),
  privacyPolicyPage: getSetting('PRIVACY_POLICY_PAGE'),
  postalSearchPage: getSetting('POSTAL_SEARCH_PAGE'),
  /** Receives what customers write about the app, unless `AppConfigModel` has another address (`urlWebHookFeedback`). */
  chatWebhook: getSetting('CHAT_WEBHOOK'),
  campaignName: DotEnv.maybeGet('CAMPAIGN_NAME', 'Promoção'),
  promotionPage: getSetting('PROMOTION_PAGE'),
  /** The address of the map's pictures. The map replaces {z}, {x} and {y} with the zoom level and the position. */
  mapTiles: getSetting('MAP_TILES'),
  /** The app's id at the video service. Without it, a video call only connects two tabs of the same browser. */
  videoAppId: DotEnv.maybeGet('VIDEO_APP_ID', ''),
  warrantyVideo: getSetting('WARRANTY_VIDEO'),
  /** The store's own brands. The home has a banner for each one, which opens a search for it. */
  houseBrands: [
    { name: getSetting('HOUSE_BRAND_ONE'), picture: DotEnv.maybeGet('HOUSE_BRAND_ONE_PICTURE', '') },
    { name: getSetting('HOUSE_BRAND_TWO'), picture: DotEnv.maybeGet('HOUSE_BRAND_TWO_PICTURE', '') },
  ] as const,

  parametersDefault: `channel=app&appVersion=${appVersion}&device=${isAndroid ? 'android' : 'ios'}`,
}
