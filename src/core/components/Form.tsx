import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './Form.module.css'
import { LoadWidget } from './LoadWidget'

type Props = {
  /** Runs when the customer sends the form and all fields are valid. A second tap while it runs is ignored. */
  onSubmit: () => unknown
  submitLabel: string
  /** Covers the page with this text while the form is being sent, because changes during that time wouldn't be sent. */
  veilText?: string
  /** Disables the button. Set it while there is nothing to send yet, or after everything has been sent. */
  isDisabled?: boolean
  children: ReactNode
}

/** Fields with a button that sends them. If a field shows an error after `onSubmit` has run, the field gets the focus. */
export function Form({ onSubmit, submitLabel, veilText, isDisabled, children }: Props) {
  const [isSending, setSending] = useState<boolean>()
  const form = useRef<HTMLFormElement>(null)

  useEffect(() => {
    // `isSending` is undefined at first, and false once `onSubmit` has run: only then may a field with an error take the focus
    const hasBeenSent = isSending === false
    const selector = '[data-faulty="true"] :is(input, textarea, select)'
    if (hasBeenSent) form.current?.querySelector<HTMLElement>(selector)?.focus()
  }, [isSending])

  async function sendForm() {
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
      ref={form}
      className={styles.form}
      onSubmit={event => {
        event.preventDefault()
        // closes the keyboard, because the text field loses the focus
        event.currentTarget.querySelector<HTMLElement>('[type="submit"]')?.focus({ preventScroll: true })
        void sendForm()
      }}
    >
      {children}
      <ButtonBackgroundColorWidget type="submit" isBusy={isSending} disabled={isDisabled}>
        {submitLabel}
      </ButtonBackgroundColorWidget>
      {veilText && isSending && <LoadWidget isVeil message={veilText} />}
    </form>
  )
}
