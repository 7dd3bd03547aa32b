import { LockKeyhole } from 'lucide-react'
import styles from './LoginSafeEnvironment.module.css'

/** Under every form that takes a password. `isSpaced` keeps it off what stands above. */
export function LoginSafeEnvironment({ isSpaced = false }: { isSpaced?: boolean }) {
  return (
    <p className={styles.badge} data-spaced={isSpaced}>
      <LockKeyhole size={16} aria-hidden />
      Ambiente seguro
    </p>
  )
}
