import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type AppConfigModel = ReturnType<typeof AppConfigModel.fromJson>

/** The app's remote configuration: looks, links and the versions that may still run. Every default stands here. */
export const AppConfigModel = {
  fromJson(json: unknown) {
    const { text, code, flag, list, object } = read(json)
    const theme = read(object('theme', asIs))
    const home = read(object('home', asIs))
    const frente = read(object('frente', asIs))
    return {
      theme: {
        applyPersonalColor: theme.flag('applyPersonalColor'),
        scaffoldBackgroundColor: theme.text('scaffoldBackgroundColor', '0xFF0F1012'),
        bottomAppBarColor: theme.text('bottomAppBarColor', '0xFF131415'),
      },
      home: {
        urlWhatsApp: home.text('urlWhatsApp'),
        bannerHotSite: home.object('bannerHotSite', BannerHotSite),
      },
      /** The picture of the affiliate programme. */
      affiliateMediaLink: list('portfolio', readAffiliateImage).find(Boolean) || '',
      frente: {
        showFrenteAndroid: frente.flag('showFrenteAndroid'),
        showFrenteIOS: frente.flag('showFrenteIOS'),
        urlWhatsApp: frente.text('urlWhatsApp'),
      },
      wishList: { shareWishList: read(object('wishList', asIs)).flag('shareWishList') },
      showUseKudora: flag('showUseKudora', true),
      showQRCodeRetira: flag('showQRCodeRetira'),
      urlWebHookFeedback: text('urlWebHookFeedback'),
      urlStoreApp: text('urlStoreApp') || Environment.storeAppLink,
      versionMinAppAndroid: code('versionMinAppAndroid') || '0',
      versionMinAppIOS: code('versionMinAppIOS') || '0',
    }
  },
}

const asIs = (json: unknown) => json

function readAffiliateImage(json: unknown) {
  const { text } = read(json)
  return text('title') === 'PROGRAMA AFILIADOS' && (text('url') || `${Environment.imageHost}/afiliados/afiliados-jpeg.jpg`)
}

function BannerHotSite(json: unknown) {
  const { flag, text } = read(json)
  return {
    showBannerHotSite: flag('showBannerHotSite'),
    imgBannerHotSite: text('imgBannerHotSite'),
    urlBannerHotSite: text('urlBannerHotSite'),
  }
}
