import type { ReactNode } from 'react'
import styles from './Card.module.css'

/** The card of a product. A tap anywhere on it, except on another button, counts as a tap on its `CardTitle`. */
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
