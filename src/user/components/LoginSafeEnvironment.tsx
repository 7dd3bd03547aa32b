import { LockKeyhole } from 'lucide-react'
import styles from './LoginSafeEnvironment.module.css'

/** Tells customers that the page is secure, below the sign-in and the password change. `isSpaced` adds space above it. */
export function LoginSafeEnvironment({ isSpaced = false }: { isSpaced?: boolean }) {
  return (
    <p className={styles.badge} data-spaced={isSpaced}>
      <LockKeyhole size={16} aria-hidden />
      Ambiente seguro
    </p>
  )
}
