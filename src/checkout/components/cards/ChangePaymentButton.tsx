/*
 * Draws a button with a pen icon; the result of onClick is dropped, so a handler may return a
 * promise.
 */
import { PenLine } from 'lucide-react'
import styles from './ChangePaymentButton.module.css'

type Props = {
  label?: string
  onClick: () => unknown
}

export const ChangePaymentButton = ({ label = 'alterar pagamento', onClick }: Props) => (
  <button type="button" className={styles.link} onClick={() => void onClick()}>
    <PenLine size={16} aria-hidden />
    {label}
  </button>
)
