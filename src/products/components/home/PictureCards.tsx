/*
 * Draws two rows of picture tiles, one for categories and one for segments, from banners in the
 * home store. Each exported widget picks its list, title and sizes, and PictureCards does the
 * rest: it decides whether to appear, waits until the row is near the screen, then draws tiles or
 * placeholders. A tap passes the banner and its place to openBanner.
 */
import { Skeleton } from '#/core/components/Skeleton'
import { type BannerPlace, openBanner } from '#/products/controllers/home/openBanner'
import type { BannerModel } from '#/products/models/home/BannerModel'
import { Block, Row } from './Block'
import styles from './PictureCards.module.css'
import { useHome } from './useHome'
import { WhenNear } from './WhenNear'

export function WidgetMainCategories() {
  const banners = useHome(home => home.listCategories)
  return <PictureCards title="Principais categorias" banners={banners} place="categories" width={155} picture={120} />
}

export function WidgetSegments() {
  const banners = useHome(home => home.listSegments)
  return <PictureCards title="Compre por segmento" banners={banners} place="segments" width={150} picture={130} />
}

interface Props {
  title: string
  banners: BannerModel[]
  place: BannerPlace
  width: number
  picture: number
}

function PictureCards({ title, banners, place, width, picture }: Props) {
  // Once the banners have loaded, an empty list is final, so the block disappears even if the rest
  // of the home is still loading.
  const isExpected = useHome(home => home.isLoading && !home.bannersLoaded)
  // The picture plus 58 pixels for the title: 120 gives 178, and 130 gives 188. The reserved room,
  // the tiles and the placeholders share this height, so the page doesn't jump when one replaces
  // another.
  const height = picture + 58
  if (!banners.length && !isExpected) return null
  return (
    <Block title={title}>
      <WhenNear height={height}>
        {() => (
          <Row>
            {banners.map((banner, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two banners may be alike
              <li key={index} style={{ width, height }}>
                <button type="button" className={styles.card} onClick={() => openBanner(banner, place)}>
                  <img
                    src={banner.image}
                    alt=""
                    width={picture}
                    height={picture}
                    loading="lazy"
                    decoding="async"
                    draggable={false}
                  />
                  <span className={styles.title}>{banner.title}</span>
                </button>
              </li>
            ))}
            {!banners.length && [1, 2, 3].map(key => <Skeleton key={key} height={height} width={width} radius={12} />)}
          </Row>
        )}
      </WhenNear>
    </Block>
  )
}
