/*
 * Draws the rows of main categories and of segments, which differ only in their banners, title,
 * sizes and `place`. The two exported widgets read their list from the home's state, and
 * `PictureCards` does the rest. It shows the cards as soon as there are banners, placeholders
 * while they load, and nothing if loading ends without any.
 */
import { Picture } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { type BannerPlace, openBanner } from '#/home/controllers/openBanner'
import type { BannerModel } from '#/home/models/BannerModel'
import { Block } from './Block'
import { LazyShelf } from './LazyShelf'
import styles from './PictureCards.module.css'
import { Row, RowSkeleton } from './Row'
import { useAreBannersLoading, useHomeValue } from './useHomeValue'

export function WidgetMainCategories() {
  const banners = useHomeValue(home => home.listCategories)
  return <PictureCards title="Principais categorias" banners={banners} place="categories" width={155} pictureHeight={120} />
}

export function WidgetSegments() {
  const banners = useHomeValue(home => home.listSegments)
  return <PictureCards title="Compre por segmento" banners={banners} place="segments" width={150} pictureHeight={130} />
}

/**
 * `width` and `pictureHeight` are in pixels. `place` isn't shown: it goes to `openBanner` together
 * with the banner that was tapped.
 */
interface Props {
  title: string
  banners: BannerModel[]
  place: BannerPlace
  width: number
  pictureHeight: number
}

/** The space for a title below its picture, in pixels. */
const titleHeight = 58

/** A row of banners, each drawn as a card with a picture and a title. A tap on a banner opens its link. */
function PictureCards({ title, banners, place, width, pictureHeight }: Props) {
  const areBannersLoading = useAreBannersLoading()
  // For the categories this is 120 + 58 = 178 pixels, for the segments 130 + 58 = 188. The lazy
  // shelf, the placeholder and the card's minimum height all use it, so that the page doesn't jump
  // when one replaces another.
  const height = pictureHeight + titleHeight
  if (!banners.length && !areBannersLoading) return null
  return (
    <Block title={title}>
      <LazyShelf height={height}>
        {() =>
          banners.length ? (
            <Row items={banners} width={width}>
              {banner => (
                <button
                  type="button"
                  className={styles.card}
                  style={{ minHeight: height }}
                  onClick={() => openBanner(banner, place)}
                >
                  <Picture alt="" height={pictureHeight} loading="lazy" decoding="async" draggable={false} src={banner.image} />
                  <span className={styles.title}>{banner.title}</span>
                </button>
              )}
            </Row>
          ) : (
            <RowSkeleton width={width}>
              <Skeleton height={height} radius={12} />
            </RowSkeleton>
          )
        }
      </LazyShelf>
    </Block>
  )
}
