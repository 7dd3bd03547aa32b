import { CloudOff, WifiOff } from 'lucide-react'
import { OurSnackbar } from '#/core/OurSnackbar'
import { hasNetwork } from '#/platform/network'
import { wait } from '#/platform/wait'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './WithoutNetwork.module.css'

type Props = {
  /** What went wrong, when it is not the network. */
  message?: string
  onRetry?: () => unknown
}

/** In place of a page that could not be loaded. */
export function WithoutNetwork({ message, onRetry }: Props) {
  const Icon = message ? CloudOff : WifiOff

  async function retry() {
    const pause = wait(1000)
    if (await hasNetwork()) return onRetry?.()
    // a refusal within a blink would look as if nothing had been tried
    await pause
    OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
  }

  return (
    <div className={styles.view} role="alert">
      <Icon className={styles.icon} size={56} strokeWidth={1.5} aria-hidden />
      <p className={styles.message}>{message ?? 'Sem internet'}&nbsp; :(</p>
      {onRetry && (
        <ButtonBackgroundColorWidget width={220} onClick={retry}>
          RECARREGAR
        </ButtonBackgroundColorWidget>
      )}
    </div>
  )
}
