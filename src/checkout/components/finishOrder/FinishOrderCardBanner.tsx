/*
 * Shows the promotional picture from the app configuration, as a button if it has a link and as a
 * plain image otherwise.
 */
import { Data } from '#/appConfig/Data'
import { launchUrl } from '#/platform/launchUrl'
import styles from './FinishOrderCardBanner.module.css'

export function FinishOrderCardBanner() {
  // The empty object lets a missing banner configuration end in the null below instead of
  // throwing.
  const { showBannerHotSite, imgBannerHotSite, urlBannerHotSite } = Data.appConfig.home.bannerHotSite ?? {}
  if (!showBannerHotSite || !imgBannerHotSite) return null
  const picture = <img className={styles.picture} src={imgBannerHotSite} alt="Promoção" />
  if (!urlBannerHotSite) return picture
  return (
    <button type="button" onClick={() => launchUrl(urlBannerHotSite)}>
      {picture}
    </button>
  )
}
