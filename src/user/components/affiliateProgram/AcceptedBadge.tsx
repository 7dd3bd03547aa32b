import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import styles from './AcceptedBadge.module.css'

/** A tick and a text such as "Aceito". Replaces the button with which the customer has accepted something. */
export const AcceptedBadge = ({ children }: { children: ReactNode }) => (
  <span className={styles.badge}>
    <Check size={20} aria-hidden />
    {children}
  </span>
)
