import { clickOnBannerPPL, type HotSite } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** A tap on the banner of an exclusive-price hot site. */
export function openHotSite({ id }: HotSite) {
  void clickOnBannerPPL(id)
  void push('PplHotSitePage', { id })
}
