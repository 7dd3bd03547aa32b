import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './Form.module.css'
import { LoadWidget } from './LoadWidget'

type Props = {
  /** Runs once all fields are content. A second tap while it runs sends nothing. */
  onSubmit: () => unknown
  submitLabel: string
  /** Covers the page while it is sent, and says this: what would be typed meanwhile is not in it. */
  veil?: string
  /** Nothing to send yet, or already sent. */
  isDisabled?: boolean
  /** Fields, below each other. */
  children: ReactNode
}

/** Fields and the button that sends them. A refusal that stands beside a field leads there. */
export function Form({ onSubmit, submitLabel, veil, isDisabled, children }: Props) {
  const [isSending, setSending] = useState<boolean>()
  const form = useRef<HTMLFormElement>(null)

  useEffect(() => {
    // a field may be faulty before anything was sent
    if (isSending === false)
      form.current?.querySelector<HTMLElement>('[data-faulty="true"] :is(input, textarea, select)')?.focus()
  }, [isSending])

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
      ref={form}
      className={styles.form}
      onSubmit={event => {
        event.preventDefault()
        // in place of the field, which closes the keyboard
        event.currentTarget.querySelector<HTMLElement>('[type="submit"]')?.focus({ preventScroll: true })
        void send()
      }}
    >
      {children}
      <ButtonBackgroundColorWidget type="submit" isBusy={isSending} disabled={isDisabled}>
        {submitLabel}
      </ButtonBackgroundColorWidget>
      {veil && isSending && <LoadWidget isVeil message={veil} />}
    </form>
  )
}
