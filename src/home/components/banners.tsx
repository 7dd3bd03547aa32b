import { Picture } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import type { BannerPlace } from '#/home/controllers/openBanner'
import type { BannerModel } from '#/home/models/BannerModel'
import { explainMissingAppFiles } from '#/routes/dialogs'
import styles from './banners.module.css'
import { Row, RowSkeleton } from './Row'
import { useAreBannersLoading, useHomeValue } from './useHomeValue'

/** The thin banners at the top of the home. */
export function WidgetBanners() {
  const banners = useHomeValue(home => home.listSideBanners)
  return <BannerRow banners={banners} place="side" ratio={348 / 45} />
}

export function WidgetThematicBanners() {
  const banners = useHomeValue(home => home.listThematicBanners)
  return <BannerRow banners={banners} place="thematic" ratio={348 / 165} />
}

/** Opens the link of a banner. The code for this has usually arrived with `LowerHome`. If it can't be loaded, shows an error. */
async function openBannerOrShowError(banner: BannerModel, place: BannerPlace) {
  const module = await import('#/home/controllers/openBanner').catch(() => undefined)
  if (module) module.openBanner(banner, place)
  else await explainMissingAppFiles()
}

/** `ratio` is the width of a banner divided by its height. */
function BannerRow({ banners, place, ratio }: { banners: BannerModel[]; place: BannerPlace; ratio: number }) {
  const areBannersLoading = useAreBannersLoading()
  if (!banners.length && !areBannersLoading) return null
  if (!banners.length) {
    return (
      <RowSkeleton>
        <div className={styles.banner} style={{ aspectRatio: ratio }}>
          <Skeleton height="100%" />
        </div>
      </RowSkeleton>
    )
  }
  return (
    <Row items={banners}>
      {(banner, index) => (
        <button
          type="button"
          className={styles.banner}
          data-is-alone={banners.length === 1}
          style={{ aspectRatio: ratio }}
          onClick={() => void openBannerOrShowError(banner, place)}
        >
          <Picture
            alt={banner.title}
            loading={index ? 'lazy' : 'eager'}
            fetchPriority={index ? 'low' : 'high'}
            decoding="async"
            draggable={false}
            src={banner.image}
          />
        </button>
      )}
    </Row>
  )
}
