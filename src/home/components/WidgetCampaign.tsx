/*
 * Draws two large brand pictures, each of which opens a search for its brand. The name comes from
 * the settings and the picture from the store's banners, matched by index, so both lists must have
 * the same order.
 */
import { Picture } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import { Environment } from '#/core/settings'
import { push } from '#/routes/stack'
import { useAreBannersLoading, useHomeValue } from './useHomeValue'
import styles from './WidgetCampaign.module.css'

export const WidgetCampaignOne = () => <Campaign index={0} />
export const WidgetCampaignTwo = () => <Campaign index={1} />

/** Advertises one of the store's two own brands. Both show a default picture unless the store has sent a banner for each. */
function Campaign({ index }: { index: 0 | 1 }) {
  const banners = useHomeValue(home => home.listBrandBanners)
  const areBannersLoading = useAreBannersLoading()
  const { name, picture } = Environment.houseBrands[index]
  const hasBannersForBoth = banners.length > 1
  // A single banner isn't used for either brand, so one store picture never stands beside a
  // default one for lack of a second banner. A banner with an empty image falls back to the
  // default below.
  const storeImage = hasBannersForBoth ? banners[index]?.image : undefined
  const image = storeImage || Environment.imageHost + picture
  if (areBannersLoading && !banners.length) {
    return (
      <div className={styles.campaign}>
        <Skeleton height={225} />
      </div>
    )
  }
  return (
    <button type="button" className={styles.campaign} onClick={() => push('SearchPage', { brand: name })}>
      <Picture alt={name} loading="lazy" decoding="async" draggable={false} src={image} />
    </button>
  )
}
