import { ZunoMark } from '#/core/components/icons/ZunoMark'
import styles from './ZunoFromProductCard.module.css'

/** Says that the express delivery can bring the product. Render it only on the cards of such products. */
export function ZunoFromProductCard({ shortLabel = false }: { shortLabel?: boolean }) {
  return (
    <p className={styles.strip}>
      {shortLabel ? 'Entrega' : 'Produto com entrega'} <ZunoMark height={15} />
    </p>
  )
}
