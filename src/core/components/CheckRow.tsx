/*
 * A checkbox with its label, which can be made required. The browser's own form validation finds
 * the missing tick, and this component then shows `requirement` as the message.
 */
import { type ReactNode, useId, useState } from 'react'
import { focusIfFirstInvalid } from '#/core/functions/focusIfFirstInvalid'
import styles from './CheckRow.module.css'

type Props = {
  /**
   * If left out, the box keeps its own state.
   */
  isChecked?: boolean
  onChange?: (isChecked: boolean) => void
  /** Makes the tick required. This text appears below the box if the customer tries to send the form without the tick. */
  requirement?: string
  children: ReactNode
}

export function CheckRow({ isChecked, onChange, requirement, children }: Props) {
  const id = useId()
  const [isMissing, setMissing] = useState(false)
  return (
    <div>
      <label className={styles.row}>
        <input
          type="checkbox"
          checked={isChecked}
          required={!!requirement}
          aria-describedby={isMissing ? id : undefined}
          onInvalid={event => {
            // Runs when validation fails, so the message doesn't appear before the customer tries
            // to send the form.
            setMissing(true)
            focusIfFirstInvalid(event)
          }}
          onChange={({ target }) => {
            // Any change hides the message; the next failed attempt shows it again.
            setMissing(false)
            onChange?.(target.checked)
          }}
        />
        <span>{children}</span>
      </label>
      {isMissing && (
        <p id={id} role="alert" className={styles.fault}>
          {requirement}
        </p>
      )}
    </div>
  )
}
