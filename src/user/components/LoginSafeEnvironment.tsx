import { LockKeyhole } from 'lucide-react'
import styles from './LoginSafeEnvironment.module.css'

/** A note below the sign-in and the password change: it says that the page is secure. `isSpaced` adds space above the note. */
export function LoginSafeEnvironment({ isSpaced = false }: { isSpaced?: boolean }) {
  return (
    <p className={styles.badge} data-spaced={isSpaced}>
      <LockKeyhole size={16} aria-hidden />
      Ambiente seguro
    </p>
  )
}
