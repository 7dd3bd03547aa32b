import { ZunoMark } from '#/core/components/icons/ZunoMark'
import styles from './ZunoFromProductCard.module.css'

/** The strip at the bottom of a card if its product may be delivered by express. */
export function ZunoFromProductCard({ shortLabel = false }: { shortLabel?: boolean }) {
  return (
    <p className={styles.strip}>
      {shortLabel ? 'Entrega' : 'Produto com entrega'} <ZunoMark height={15} />
    </p>
  )
}
