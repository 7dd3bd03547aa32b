import { clickOnBannerPPL, type HotSite } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** Counts a tap on the banner of a hot site, and opens the page with its exclusive prices. */
export function openHotSite({ id }: HotSite) {
  void clickOnBannerPPL(id)
  void push('PplHotSitePage', { id })
}
