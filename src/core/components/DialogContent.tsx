import type { ReactNode } from 'react'
import styles from './DialogContent.module.css'

type Props = {
  icon: ReactNode
  title: string
  /** A text, then the buttons. */
  children: ReactNode
}

/** The common face of the small dialogs: icon, title and buttons below each other. */
export function DialogContent({ icon, title, children }: Props) {
  return (
    <div className={styles.content}>
      <span className={styles.icon}>{icon}</span>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </div>
  )
}
