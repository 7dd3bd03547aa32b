import styles from './tickets.module.css'

/** A ticket's status in its colours. */
export const StatusChip = ({ status }: { status: string }) => (
  <span className={styles.chip} data-status={status.toLowerCase()}>
    {status}
  </span>
)
