import { Skeleton } from '#/core/components/Skeleton'
import styles from './LoadingSearchProducts.module.css'

const places = Array.from({ length: 10 }, (_, place) => place)

/** The places of the products that are on their way. */
export function LoadingSearchProducts() {
  return (
    <div role="status" aria-label="Buscando produtos" className={styles.places}>
      {places.map(place => (
        <Skeleton key={place} height={331} />
      ))}
    </div>
  )
}
