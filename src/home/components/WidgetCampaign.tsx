import { Skeleton } from '#/core/components/Skeleton'
import { Environment } from '#/core/settings'
import { push } from '#/routes/stack'
import { useAreBannersLoading, useHome } from './useHome'
import styles from './WidgetCampaign.module.css'

export const WidgetCampaignOne = () => <Campaign place={0} />
export const WidgetCampaignTwo = () => <Campaign place={1} />

/** Advertises one of the store's own brands: with the store's banner once there is one for each, else with a built-in one. */
function Campaign({ place }: { place: 0 | 1 }) {
  const banners = useHome(home => home.listBrandBanners)
  const areExpected = useAreBannersLoading()
  const { name, picture } = Environment.houseBrands[place]
  const image = (banners.length > 1 && banners[place]?.image) || Environment.imageHost + picture
  if (areExpected && !banners.length) {
    return (
      <div className={styles.campaign}>
        <Skeleton height={225} />
      </div>
    )
  }
  return (
    <button type="button" className={styles.campaign} onClick={() => push('SearchPage', { brand: name })}>
      <img alt={name} loading="lazy" decoding="async" draggable={false} src={image} />
    </button>
  )
}
