/*
 * Shows a status as a chip, with its lower-case form in `data-status`.
 */
import styles from './tickets.module.css'

export const StatusChip = ({ status }: { status: string }) => (
  <span className={styles.chip} data-status={status.toLowerCase()}>
    {status}
  </span>
)
