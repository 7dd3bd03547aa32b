import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import styles from './ContinueBar.module.css'

type Props = {
  /** Tells what the customer has chosen, or what is missing. */
  hint: string
  /** If false, the button is grey. A tap still calls `onContinue`, which has to tell the customer what is missing. */
  canContinue: boolean
  onContinue: () => unknown
}

/** The bottom bar of the pages that help with an order. Its button opens the next page. */
export const ContinueBar = ({ hint, canContinue, onContinue }: Props) => (
  <footer className={styles.bar}>
    <p aria-live="polite">{hint}</p>
    <ButtonBackgroundColorWidget width="auto" height={44} className={canContinue ? '' : styles.unready} onClick={onContinue}>
      CONTINUAR
    </ButtonBackgroundColorWidget>
  </footer>
)
