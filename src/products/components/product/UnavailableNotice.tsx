/*
 * Shows a regretful text next to a sad face that screen readers skip.
 */
import { Frown } from 'lucide-react'
import styles from './UnavailableNotice.module.css'

export const UnavailableNotice = ({ children }: { children: string }) => (
  <p className={styles.regret}>
    <Frown size={20} aria-hidden />
    {children}
  </p>
)
