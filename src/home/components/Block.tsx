/*
 * Draws its children under a heading, which is left out without a title.
 */
import type { ReactNode } from 'react'
import styles from './Block.module.css'

/** A section of the home. */
export function Block({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <div>
      {title && <h2 className={styles.title}>{title}</h2>}
      {children}
    </div>
  )
}
