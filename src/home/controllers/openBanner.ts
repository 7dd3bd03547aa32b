import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { BannerModel } from '#/home/models/BannerModel'
import { launchUrl } from '#/platform/launchUrl'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { goToAdmin } from './goToAdmin'

/**
 * The places of banners on the home. Analytics gets `label` and `position`. Only banners with `opensAnyLink` open links that
 * leave the app.
 */
const bannerPlaces = {
  side: { label: 'Side banner', position: 0, opensAnyLink: true },
  thematic: { label: 'Temática', position: 1, opensAnyLink: true },
  categories: { label: 'Temática', position: 2, opensAnyLink: false },
  segments: { label: 'Compre por segmento', position: 3, opensAnyLink: false },
}
export type BannerPlace = keyof typeof bannerPlaces

/** Tracks a tap on a banner, also if it leads nowhere, and opens its link. */
export function openBanner(banner: BannerModel, place: BannerPlace) {
  const { link } = banner
  const { label, position, opensAnyLink } = bannerPlaces[place]
  MixpanelManager.track('home_banner_click', { Banner: label, Link: link, Posição: position, Target: '_self' })

  const target = goToAdmin(banner)
  const isOutlet = opensAnyLink && link.includes('/outlet')
  if (target) {
    if (isOutlet) trackOutletClick()
    const [name, params] = target
    void push<PageName>(name, params)
  } else if (isOutlet) {
    if (!Data.genericConfig.habilitaOutlet) return
    if (place === 'side') trackOutletClick()
    void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
  } else if (opensAnyLink && link && link !== '#') {
    launchUrl(link)
  }
}

function trackOutletClick() {
  MixpanelManager.track('outlet_click')
  MixpanelManager.flush()
}
