import type { ReactNode } from 'react'
import styles from './Panel.module.css'

type Props = {
  title?: ReactNode
  /** Shown to the right of the title, for example a link or an `IconButton`. */
  action?: ReactNode
  /** Use false for list rows, so that they reach the edges of the box. */
  isPadded?: boolean
  children: ReactNode
}

export const Panel = ({ title, action, isPadded = true, children }: Props) => (
  <section className={styles.panel} data-padded={isPadded}>
    {(title || action) && (
      <header className={styles.head}>
        <h2>{title}</h2>
        {action}
      </header>
    )}
    {children}
  </section>
)
