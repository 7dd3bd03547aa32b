import type { ReactNode } from 'react'
import styles from './FieldFrame.module.css'

type Props = {
  /** The id of the `<input>`, `<textarea>` or `<select>`. The message gets the same id with "-message" at its end. */
  id: string
  label: string
  /** If false, the label stands inside the empty field until the field gets the focus. */
  isLabelUp: boolean
  message?: string | null
  counter?: string
  disabled?: boolean
  suffix?: ReactNode
  children: ReactNode
}

export function FieldFrame({ id, label, isLabelUp, message, counter, disabled, suffix, children }: Props) {
  return (
    <div className={styles.field} data-up={isLabelUp} data-faulty={!!message} data-disabled={disabled}>
      <div className={styles.box}>
        {children}
        {suffix}
        <label htmlFor={id} className={styles.label}>
          {label}
        </label>
        {/* the legend interrupts the border behind the label, whatever the background is */}
        <fieldset aria-hidden className={styles.outline}>
          <legend>{label}</legend>
        </fieldset>
      </div>
      {(message || counter) && (
        <div className={styles.below}>
          <p id={`${id}-message`} role="alert">
            {message}
          </p>
          {counter && <span>{counter}</span>}
        </div>
      )}
    </div>
  )
}
