import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { BannerModel } from '#/home/models/BannerModel'
import { launchUrl } from '#/platform/launchUrl'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { PageName } from '#/routes/pages'
import { push } from '#/routes/stack'
import { goToAdmin as findPageForBanner } from './goToAdmin'

/** The places of banners. Analytics gets `label` and `position`. Only with `opensAnyLink`, a link may leave the app. */
const bannerPlaces = {
  side: { label: 'Side banner', position: 0, opensAnyLink: true },
  thematic: { label: 'Temática', position: 1, opensAnyLink: true },
  categories: { label: 'Temática', position: 2, opensAnyLink: false },
  segments: { label: 'Compre por segmento', position: 3, opensAnyLink: false },
}
export type BannerPlace = keyof typeof bannerPlaces

/** Tracks a tap on a banner, even if it opens nothing. Then opens the banner's link, if `bannerPlaces` allows it. */
export function openBanner(banner: BannerModel, place: BannerPlace) {
  const { link } = banner
  const { label, position, opensAnyLink } = bannerPlaces[place]
  MixpanelManager.track('home_banner_click', { Banner: label, Link: link, Posição: position, Target: '_self' })

  const isOutlet = link.includes('/outlet')
  const page = findPageForBanner(banner)
  if (page) {
    if (opensAnyLink && isOutlet) trackOutletClick()
    const [name, params] = page
    return void push<PageName>(name, params)
  }
  if (!opensAnyLink) return
  if (isOutlet) return openOutletTab(place) // only during a prize draw, the outlet has a page of its own
  const leadsNowhere = !link || link === '#'
  if (!leadsNowhere) launchUrl(link)
}

function openOutletTab(place: BannerPlace) {
  if (!Data.genericConfig.habilitaOutlet) return
  // `changeTab` also counts this tap. Keep both: otherwise the store couldn't compare new figures with the old ones.
  if (place === 'side') trackOutletClick()
  // the third tab shows the outlet; `force` opens a new outlet page even if the customer has already opened one
  void scope.navigatorState.changeTab(Tab.third, 'OutletPage', { isTab: true }, { force: true })
}

function trackOutletClick() {
  MixpanelManager.track('outlet_click')
  MixpanelManager.flush()
}
