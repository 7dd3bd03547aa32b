/*
 * Draws the home's event banners from values of the home's controller. Each rendered
 * `EventBanners` compares its `areLate` with the two late flags, so of a normal and a late copy
 * exactly one draws a given banner, and it moves if its flag flips. The widgets then choose
 * between the banner, a skeleton and nothing.
 */
import { scope } from '#/appConfig/scope'
import { Picture } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { openHotSite } from '#/home/controllers/openHotSite'
import { push } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import styles from './eventBanners.module.css'
import { useHomeValue } from './useHomeValue'

/**
 * The banners of the live sale and of the hot site, a page with exclusive prices. The home renders this twice: at the top, and
 * further down (`areLate`) for banners that arrived when the first shelf was already visible.
 */
export function EventBanners({ areLate = false }: { areLate?: boolean }) {
  // Selects a boolean instead of the whole set, because `useHomeValue` compares results by
  // identity: a set changed in place would look the same and cause no redraw.
  const isLiveLate = useHomeValue(home => home.lateBanners.has('live'))
  const isHotSiteLate = useHomeValue(home => home.lateBanners.has('hotSite'))
  return (
    <>
      {isLiveLate === areLate && <WidgetBannerLive />}
      {isHotSiteLate === areLate && <WidgetBannerPPL />}
    </>
  )
}

function WidgetBannerLive() {
  const live = useHomeValue(home => home.live)
  const isExpected = useHomeValue(home => home.expectedBanners.has('live'))
  useOnReturnToPage(() => scope.productController.loadLiveSale())
  // A sale without an image counts as no sale. Its place is held only if the banner is expected;
  // otherwise `false` renders nothing and takes no room.
  if (!live?.banner) return isExpected && <BannerSkeleton />
  return <EventBanner label={live.title || 'Ao vivo'} image={live.banner} onClick={() => push('LivePage', { id: live.id })} />
}

function WidgetBannerPPL() {
  const hotSite = useHomeValue(home => home.hotSite)
  const isExpected = useHomeValue(home => home.expectedBanners.has('hotSite'))
  useOnReturnToPage(() => scope.productController.loadHotSite())
  if (!hotSite?.banner) return isExpected && <BannerSkeleton />
  return <EventBanner label="Ofertas exclusivas" image={hotSite.banner} onClick={() => openHotSite(hotSite)} />
}

/**
 * `onClick` may return a promise, as its result is `unknown`; `void` drops that result, so nothing
 * here waits for the page to open.
 */
const EventBanner = ({ label, image, onClick }: { label: string; image: string; onClick: () => unknown }) => (
  <button type="button" className={styles.banner} onClick={() => void onClick()}>
    <Picture alt={label} decoding="async" draggable={false} src={image} />
  </button>
)

const BannerSkeleton = () => (
  <div className={`${styles.banner} ${styles.expected}`}>
    <Skeleton height="100%" />
  </div>
)
