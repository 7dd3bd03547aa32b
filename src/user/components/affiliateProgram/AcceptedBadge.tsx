import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import styles from './AcceptedBadge.module.css'

/** In the place of a button: there is nothing left to do. */
export const AcceptedBadge = ({ children }: { children: ReactNode }) => (
  <span className={styles.badge}>
    <Check size={20} aria-hidden />
    {children}
  </span>
)
