import { type LucideIcon, ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './DefaultButtonBuy.module.css'

type Props = {
  text: string
  icon?: LucideIcon
  /** Without `onPressed`, the button is disabled. */
  onPressed?: () => unknown
}

/** The main button of a bottom bar. */
export const DefaultButtonBuy = ({ text, icon: Icon = ShoppingCart, onPressed }: Props) => (
  <ButtonBackgroundColorWidget tone="purchase" className={styles.button} disabled={!onPressed} onClick={onPressed}>
    <Icon size={20} aria-hidden />
    <span>{text}</span>
  </ButtonBackgroundColorWidget>
)
