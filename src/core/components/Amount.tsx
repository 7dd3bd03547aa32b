import { formatMoney } from '#/core/utils/money'
import styles from './Amount.module.css'

/** A price whose cents are smaller than the rest. It has the size and colour of the text around it. */
export function Amount({ value }: { value: number }) {
  const text = formatMoney(value)
  return (
    <strong className={styles.amount}>
      {text.slice(0, -3)}
      <small>{text.slice(-3)}</small>
    </strong>
  )
}
