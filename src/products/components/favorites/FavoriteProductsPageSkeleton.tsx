/*
 * Fills a column with six placeholders of equal height while the products of a list are loading.
 */
import { Skeleton } from '#/core/components/Skeleton'
import styles from './FavoriteProductsPageSkeleton.module.css'

export function FavoriteProductsPageSkeleton() {
  return (
    <div className={styles.column}>
      {[1, 2, 3, 4, 5, 6].map(row => (
        <Skeleton key={row} height={140} />
      ))}
    </div>
  )
}
