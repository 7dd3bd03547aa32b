import { WifiOff } from 'lucide-react'
import { OurSnackbar } from '#/core/OurSnackbar'
import { hasNetwork } from '#/platform/network'
import { wait } from '#/platform/wait'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './WithoutNetwork.module.css'

type Props = {
  message?: string
  onRetry?: () => unknown
}

/** In place of a page that could not be loaded. */
export function WithoutNetwork({ message = 'Sem internet', onRetry }: Props) {
  async function retry() {
    const pause = wait(1000)
    if (await hasNetwork()) return onRetry?.()
    // a refusal within a blink would look as if nothing had been tried
    await pause
    OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
  }

  return (
    <div className={styles.view} role="alert">
      <WifiOff className={styles.icon} size={56} strokeWidth={1.5} aria-hidden />
      <p className={styles.message}>{message}&nbsp; :(</p>
      {onRetry && (
        <ButtonBackgroundColorWidget width={220} onClick={retry}>
          RECARREGAR
        </ButtonBackgroundColorWidget>
      )}
    </div>
  )
}
