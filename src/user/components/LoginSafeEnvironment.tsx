import { LockKeyhole } from 'lucide-react'
import styles from './LoginSafeEnvironment.module.css'

/** Tells the customer that the page is secure. It belongs below every form with a password. `isSpaced` adds space above it. */
export function LoginSafeEnvironment({ isSpaced = false }: { isSpaced?: boolean }) {
  return (
    <p className={styles.badge} data-spaced={isSpaced}>
      <LockKeyhole size={16} aria-hidden />
      Ambiente seguro
    </p>
  )
}
