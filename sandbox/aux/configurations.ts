/*
 * Serves one fixed configuration object, the same for all requests. It lives in memory as a
 * constant, so an edited value takes effect once the module is loaded again.
 */
import { Hono } from 'hono'

/** The app's remote configuration. Change a value here to see what it does in the app. */
const appConfiguration = {
  theme: { applyPersonalColor: false },
  home: {
    urlWhatsApp: 'https://conversa.sandbox/vendas',
    bannerHotSite: { showBannerHotSite: false, imgBannerHotSite: '', urlBannerHotSite: '' },
  },
  portfolio: [{ title: 'PROGRAMA AFILIADOS', url: '/pictures/afiliados/afiliados-jpeg.jpg' }],
  frente: { showFrenteAndroid: true, showFrenteIOS: true, urlWhatsApp: 'https://conversa.sandbox/vendas' },
  wishList: { shareWishList: true },
  showUseKudora: true,
  showQRCodeRetira: true,
  urlWebHookFeedback: 'https://chat.sandbox/avaliacoes',
  urlStoreApp: 'https://apps.sandbox/torvale',
  versionAppAndroid: '1.0.0',
  versionAppIOS: '1.0.0',
  versionMinAppAndroid: '1.0.0',
  versionMinAppIOS: '1.0.0',
}

/**
 * The object is wrapped in a list with one entry. Answers that replace this one in tests have the
 * same form.
 */
export const configurations = new Hono().get('/appconfig/v2', c => c.json([appConfiguration]))
