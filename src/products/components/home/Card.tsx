import type { ReactNode } from 'react'
import styles from './Card.module.css'

/** What shows one product. A tap anywhere on it is a tap on its `Name`. */
export function Card({ children, className = '' }: { children: ReactNode; className?: string }) {
  return <div className={`${styles.card} ${className}`}>{children}</div>
}

export function Name({ children, onOpen }: { children: string; onOpen: () => void }) {
  return (
    <h3 className={styles.name}>
      <button type="button" onClick={onOpen}>
        <span>{children}</span>
      </button>
    </h3>
  )
}
