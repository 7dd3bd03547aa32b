import type { ReactNode } from 'react'
import styles from './Panel.module.css'

type Props = {
  title?: ReactNode
  /** At the right of the title: a link, an `IconButton`. */
  action?: ReactNode
  /** False lets rows reach the edges. */
  isPadded?: boolean
  children: ReactNode
}

/** The card that a page's contents stand on. */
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
