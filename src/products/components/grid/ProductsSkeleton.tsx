/*
 * Draws ten grey cards, each 330 high, in the product grid's own list style, and announces them as
 * loading.
 */
import { Skeleton } from '#/core/components/Skeleton'
import styles from './CustomGridviewProducts.module.css'

const rows = Array.from({ length: 10 }, (_, row) => row)

export function ProductsSkeleton() {
  return (
    <ul className={styles.cards} role="status" aria-label="Carregando produtos">
      {rows.map(row => (
        <li key={row}>
          <Skeleton height={330} />
        </li>
      ))}
    </ul>
  )
}
