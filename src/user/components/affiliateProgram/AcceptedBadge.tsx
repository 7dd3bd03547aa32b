import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import styles from './AcceptedBadge.module.css'

/** Replaces a button once the customer has accepted what it offers. */
export const AcceptedBadge = ({ children }: { children: ReactNode }) => (
  <span className={styles.badge}>
    <Check size={20} aria-hidden />
    {children}
  </span>
)
