import { ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import styles from './DefaultButtonBuy.module.css'

type Props = {
  text: string
  /** Without one the button is dead. */
  onPressed?: () => unknown
}

/** The one big button of a bar. */
export const DefaultButtonBuy = ({ text, onPressed }: Props) => (
  <ButtonBackgroundColorWidget className={styles.button} disabled={!onPressed} onClick={onPressed}>
    <ShoppingCart size={20} aria-hidden />
    <span>{text}</span>
  </ButtonBackgroundColorWidget>
)
