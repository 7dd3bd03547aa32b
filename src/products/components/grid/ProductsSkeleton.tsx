import { Skeleton } from '#/core/components/Skeleton'
import styles from './CustomGridviewProducts.module.css'

const places = Array.from({ length: 10 }, (_, place) => place)

/** The place of a grid whose first products are on their way. */
export function ProductsSkeleton() {
  return (
    <ul className={styles.cards} role="status" aria-label="Carregando produtos">
      {places.map(place => (
        <li key={place}>
          <Skeleton height={330} />
        </li>
      ))}
    </ul>
  )
}
