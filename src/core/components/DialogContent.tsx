import type { ReactNode } from 'react'
import styles from './DialogContent.module.css'

type Props = {
  icon: ReactNode
  title: string
  /** A text, followed by the buttons. */
  children: ReactNode
}

/** The layout of small dialogs: icon, title, text and buttons, one below the other. */
export function DialogContent({ icon, title, children }: Props) {
  return (
    <div className={styles.content}>
      <span className={styles.icon}>{icon}</span>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </div>
  )
}
