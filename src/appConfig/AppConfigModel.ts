import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type AppConfigModel = ReturnType<typeof AppConfigModel.fromJson>

/** The app's remote configuration: looks, links and the versions that may still run. Every default stands here. */
export const AppConfigModel = {
  fromJson(json: unknown) {
    const { text, code, flag, list, inner } = read(json)
    const theme = read(inner('theme', same))
    const home = read(inner('home', same))
    const frente = read(inner('frente', same))
    return {
      theme: {
        applyPersonalColor: theme.flag('applyPersonalColor'),
        scaffoldBackgroundColor: theme.text('scaffoldBackgroundColor', '0xFF0F1012'),
        bottomAppBarColor: theme.text('bottomAppBarColor', '0xFF131415'),
      },
      home: {
        urlWhatsApp: home.text('urlWhatsApp'),
        bannerHotSite: home.inner('bannerHotSite', BannerHotSite),
      },
      /** The picture of the affiliate programme. */
      affiliateMediaLink: list('portfolio', affiliateMedia).find(Boolean) || '',
      frente: {
        showFrenteAndroid: frente.flag('showFrenteAndroid'),
        showFrenteIOS: frente.flag('showFrenteIOS'),
        urlWhatsApp: frente.text('urlWhatsApp'),
      },
      wishList: { shareWishList: read(inner('wishList', same)).flag('shareWishList') },
      showUseKudora: flag('showUseKudora', true),
      showQRCodeRetira: flag('showQRCodeRetira'),
      urlWebHookFeedback: text('urlWebHookFeedback'),
      urlStoreApp: text('urlStoreApp') || Environment.storeAppLink,
      versionMinAppAndroid: code('versionMinAppAndroid') || '0',
      versionMinAppIOS: code('versionMinAppIOS') || '0',
    }
  },
}

const same = (json: unknown) => json

function affiliateMedia(json: unknown) {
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
