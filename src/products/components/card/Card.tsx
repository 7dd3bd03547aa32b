import type { ReactNode } from 'react'
import styles from './Card.module.css'

/** What shows one product. A tap anywhere on it is a tap on its `CardTitle`. */
export function Card({ children, className = '' }: { children: ReactNode; className?: string }) {
  return <article className={`${styles.card} ${className}`}>{children}</article>
}

type CardTitleProps = {
  children: string
  onOpen: () => void
  className?: string
}

export function CardTitle({ children, onOpen, className = '' }: CardTitleProps) {
  return (
    <h3 className={`${styles.name} ${className}`}>
      <button type="button" onClick={onOpen}>
        <span>{children}</span>
      </button>
    </h3>
  )
}
