import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { StoreMark } from '#/core/components/icons/StoreMark'
import { launchUrl } from '#/platform/launchUrl'
import { Data } from './Data'
import styles from './LockPage.module.css'

/** Replaces the whole app if its version is too old. The customer can only go to the App Store or Google Play for a newer one. */
export function LockPage() {
  return (
    <main className={styles.page}>
      <span className={styles.mark}>
        <StoreMark size={96} />
      </span>
      <h1>Atualize seu aplicativo</h1>
      <p>Para continuar comprando, instale a versão mais recente do app.</p>
      <ButtonBackgroundColorWidget onClick={() => launchUrl(Data.appConfig.urlStoreApp)}>Atualizar</ButtonBackgroundColorWidget>
    </main>
  )
}
