import { CloudOff, WifiOff } from 'lucide-react'
import { showError } from '#/core/OurSnackbar'
import { hasNetwork } from '#/platform/network'
import { wait } from '#/platform/wait'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './WithoutNetwork.module.css'

type Props = {
  /** What went wrong. Without a message, the customer reads that there is no internet: "Sem internet". */
  message?: string
  onRetry?: () => unknown
}

/** Shown instead of a page that couldn't be loaded. */
export function WithoutNetwork({ message, onRetry }: Props) {
  const Icon = message ? CloudOff : WifiOff

  async function retryIfOnline() {
    const minimumWait = wait(1000)
    const isOnline = await hasNetwork()
    if (isOnline) return onRetry?.()
    // if the notice appeared at once, the customer would think that the app hadn't looked for a network
    await minimumWait
    showError('Sem conexão com internet')
  }

  return (
    <div className={styles.view} role="alert">
      <Icon className={styles.icon} size={56} strokeWidth={1.5} aria-hidden />
      <p className={styles.message}>{message ?? 'Sem internet'}&nbsp; :(</p>
      {onRetry && (
        <ButtonBackgroundColorWidget width={220} onClick={retryIfOnline}>
          RECARREGAR
        </ButtonBackgroundColorWidget>
      )}
    </div>
  )
}
