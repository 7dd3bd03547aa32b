import { Skeleton } from '#/core/components/Skeleton'
import styles from './CustomGridviewProducts.module.css'

/** The place of a grid whose first products are on their way. */
export function ProductsSkeleton() {
  return (
    <ul className={styles.cards} role="status" aria-label="Carregando produtos">
      {[1, 2, 3, 4, 5, 6].map(card => (
        <li key={card}>
          <Skeleton height={330} />
        </li>
      ))}
    </ul>
  )
}
