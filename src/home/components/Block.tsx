import type { ReactNode } from 'react'
import styles from './Block.module.css'

/** One of the blocks that the home is made of. */
export function Block({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <div>
      {title && <h2 className={styles.title}>{title}</h2>}
      {children}
    </div>
  )
}
