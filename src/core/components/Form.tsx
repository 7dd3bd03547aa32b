import { type ReactNode, useState } from 'react'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './Form.module.css'

type Props = {
  /** Runs once all fields are content. A second tap while it runs sends nothing. */
  onSubmit: () => unknown
  submitLabel: string
  /** Nothing to send yet, or already sent. */
  isDisabled?: boolean
  /** Fields, below each other. */
  children: ReactNode
}

/** Fields and the button that sends them. */
export function Form({ onSubmit, submitLabel, isDisabled, children }: Props) {
  const [isSending, setSending] = useState(false)

  async function send() {
    if (isSending) return
    setSending(true)
    try {
      await onSubmit()
    } finally {
      setSending(false)
    }
  }

  return (
    <form
      className={styles.form}
      onSubmit={event => {
        event.preventDefault()
        void send()
      }}
    >
      {children}
      <ButtonBackgroundColorWidget type="submit" isBusy={isSending} disabled={isDisabled}>
        {submitLabel}
      </ButtonBackgroundColorWidget>
    </form>
  )
}
