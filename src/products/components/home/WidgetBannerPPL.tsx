/*
 * Shows the current hot site's banner as one button, and nothing while the store has no hot site
 * or it has no banner.
 */
import { scope } from '#/appConfig/scope'
import { openHotSite } from '#/products/controllers/home/openHotSite'
import { useReturn } from '#/routes/useReturn'
import { useHome } from './useHome'
import styles from './WidgetBannerPPL.module.css'

/** Leads to the exclusive-price hot site that is open now. */
export function WidgetBannerPPL() {
  const hotSite = useHome(home => home.hotSite)
  // Must stay above the early return: hooks have to run in each render, and the callback is needed
  // even while no banner is shown.
  useReturn(() => scope.productController.getHotSite())
  if (!hotSite?.banner) return null
  return (
    <button type="button" className={styles.banner} onClick={() => openHotSite(hotSite)}>
      <img alt="Ofertas exclusivas" decoding="async" draggable={false} src={hotSite.banner} />
    </button>
  )
}
