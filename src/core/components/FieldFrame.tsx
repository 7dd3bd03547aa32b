import type { ReactNode } from 'react'
import styles from './FieldFrame.module.css'

type Props = {
  /** Of the element for typing or choosing; its message has the id + "-message". */
  id: string
  label: string
  /** False lays the label over the empty field until that gets the focus. */
  isLabelUp: boolean
  message?: string | null
  counter?: string
  disabled?: boolean
  suffix?: ReactNode
  children: ReactNode
}

/** Outline, label and message of every form field. */
export function FieldFrame({ id, label, isLabelUp, message, counter, disabled, suffix, children }: Props) {
  return (
    <div className={styles.field} data-up={isLabelUp} data-faulty={!!message} data-disabled={disabled}>
      <div className={styles.box}>
        {children}
        {suffix}
        <label htmlFor={id} className={styles.label}>
          {label}
        </label>
        {/* a legend cuts its gap into the border whatever the ground behind the field */}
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
