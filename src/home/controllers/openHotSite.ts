import { clickOnBannerPPL as countBannerTap, type HotSite } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** Opens a hot site after a tap on its banner. A hot site is a page with all products of a campaign, at exclusive prices. */
export function openHotSite({ id }: HotSite) {
  void countBannerTap(id)
  void push('PplHotSitePage', { id })
}
