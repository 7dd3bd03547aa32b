import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import styles from './Block.module.css'

type Props = {
  heading?: string
  className?: string
  children: ReactNode
}

/** A box with an optional heading, for the parts of the product page and of the pages that open from there. */
export function Block({ heading, className = '', children }: Props) {
  return (
    <section className={`${styles.block} ${className}`}>
      {heading && <h2 className={styles.heading}>{heading}</h2>}
      {children}
    </section>
  )
}

type LinkProps = {
  icon: ReactNode
  children: ReactNode
  onClick: () => unknown
}

export function LinkRow({ icon, children, onClick }: LinkProps) {
  return (
    <button type="button" className={styles.row} onClick={() => void onClick()}>
      {icon}
      <span>{children}</span>
      <ChevronRight size={20} aria-hidden />
    </button>
  )
}
