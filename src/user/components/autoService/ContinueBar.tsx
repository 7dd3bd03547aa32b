import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import styles from './ContinueBar.module.css'

type Props = {
  /** What is chosen, or what is missing. */
  hint: string
  /** The button is grey until then; a tap still runs `onContinue`, which says what is missing. */
  canContinue: boolean
  onContinue: () => unknown
}

/** The foot of a step of the help with an order. */
export const ContinueBar = ({ hint, canContinue, onContinue }: Props) => (
  <footer className={styles.bar}>
    <p aria-live="polite">{hint}</p>
    <ButtonBackgroundColorWidget width="auto" height={44} className={canContinue ? '' : styles.unready} onClick={onContinue}>
      CONTINUAR
    </ButtonBackgroundColorWidget>
  </footer>
)
