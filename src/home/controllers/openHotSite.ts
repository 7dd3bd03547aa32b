import { clickOnBannerPPL, type HotSite } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** Opens the page with the exclusive prices of a hot site, after a tap on its banner. */
export function openHotSite({ id }: HotSite) {
  void clickOnBannerPPL(id) // counts the tap
  void push('PplHotSitePage', { id })
}
