import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { keepUnparsed, read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type AppConfigModel = ReturnType<typeof AppConfigModel.fromJson>

/** The app's configuration from the auxiliary service: colours, links and the oldest app version that may still be used. */
export const AppConfigModel = {
  fromJson(json: unknown) {
    const { text, code, flag, list, object } = read(json)
    const theme = read(object('theme', keepUnparsed))
    const home = read(object('home', keepUnparsed))
    const frente = read(object('frente', keepUnparsed))
    return {
      theme: {
        applyPersonalColor: theme.flag('applyPersonalColor'),
        scaffoldBackgroundColor: theme.text('scaffoldBackgroundColor', '0xFF0F1012'),
        bottomAppBarColor: theme.text('bottomAppBarColor', '0xFF131415'),
      },
      home: {
        urlWhatsApp: home.text('urlWhatsApp'),
        bannerHotSite: home.object('bannerHotSite', readBannerHotSite),
      },
      /** The address of the picture or the YouTube video on the page about the affiliate programme. */
      affiliateMediaLink: list('portfolio', readAffiliateMediaLink).find(Boolean) || '',
      frente: {
        showFrenteAndroid: frente.flag('showFrenteAndroid'),
        showFrenteIOS: frente.flag('showFrenteIOS'),
        urlWhatsApp: frente.text('urlWhatsApp'),
      },
      wishList: { shareWishList: read(object('wishList', keepUnparsed)).flag('shareWishList') },
      showUseKudora: flag('showUseKudora', true),
      showQRCodeRetira: flag('showQRCodeRetira'),
      urlWebHookFeedback: text('urlWebHookFeedback'),
      urlStoreApp: text('urlStoreApp') || Environment.storeAppLink,
      versionMinAppAndroid: code('versionMinAppAndroid') || '0',
      versionMinAppIOS: code('versionMinAppIOS') || '0',
    }
  },
}

/** Returns the address of the picture or video about the affiliate programme. Undefined if this item is about something else. */
function readAffiliateMediaLink(portfolioItem: unknown) {
  const { text } = read(portfolioItem)
  const isAboutAffiliateProgramme = text('title') === 'PROGRAMA AFILIADOS'
  if (!isAboutAffiliateProgramme) return undefined
  return text('url') || `${Environment.imageHost}/afiliados/afiliados-jpeg.jpg`
}

/** Reads the banner for a campaign (the "hot site"). The page that opens after an order shows this banner. */
function readBannerHotSite(json: unknown) {
  const { flag, text } = read(json)
  return {
    showBannerHotSite: flag('showBannerHotSite'),
    imgBannerHotSite: toHttpsPictureUrl(text('imgBannerHotSite')),
    urlBannerHotSite: text('urlBannerHotSite'),
  }
}
