/*
 * Draws rows of wide banners from two lists in the home store. Both exported widgets pass their
 * list, place and proportions to BannerRow, which shows the banners, a single placeholder while
 * they are expected, or nothing. The place goes along to openBanner on a tap.
 */
import { Skeleton } from '#/core/components/Skeleton'
import { type BannerPlace, openBanner } from '#/products/controllers/home/openBanner'
import type { BannerModel } from '#/products/models/home/BannerModel'
import { Block, Row } from './Block'
import styles from './banners.module.css'
import { useHome } from './useHome'

/** Thin strips at the top. */
export function WidgetBanners() {
  const banners = useHome(home => home.listSideBanners)
  return <BannerRow banners={banners} place="side" ratio={348 / 45} />
}

export function WidgetThematicBanners() {
  const banners = useHome(home => home.listThematicBanners)
  return <BannerRow banners={banners} place="thematic" ratio={348 / 165} />
}

/**
 * The ratio is width by height, so at 348 pixels wide a side banner is 45 high and a thematic one
 * 165. The placeholder has the same ratio and leaves the same room. The first image loads eagerly,
 * because index 0 is falsy, and later ones lazily.
 */
function BannerRow({ banners, place, ratio }: { banners: BannerModel[]; place: BannerPlace; ratio: number }) {
  // An empty list counts as pending only until the banners have loaded, whatever else the home is
  // still waiting for.
  const isExpected = useHome(home => home.isLoading && !home.bannersLoaded)
  if (!banners.length && !isExpected) return null
  return (
    <Block>
      <Row>
        {banners.map((banner, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two banners may be alike
          <li key={index}>
            <button
              type="button"
              className={styles.banner}
              data-is-alone={banners.length === 1}
              style={{ aspectRatio: ratio }}
              onClick={() => openBanner(banner, place)}
            >
              <img src={banner.image} alt={banner.title} loading={index ? 'lazy' : 'eager'} decoding="async" draggable={false} />
            </button>
          </li>
        ))}
        {!banners.length && (
          <li className={styles.banner} style={{ aspectRatio: ratio }}>
            <Skeleton height="100%" />
          </li>
        )}
      </Row>
    </Block>
  )
}
