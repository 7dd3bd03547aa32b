import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import styles from './QuantityField.module.css'

type Props = {
  quantity: number
  /** Gets the digits, empty when the field was emptied. */
  onSubmit: (text: string) => void
}

/**
 * Counts once the customer is done typing: by the keyboard's key, or by going on elsewhere. Until it is tapped it is a button:
 * browsers look at every field of a page, which takes seconds in a workshop's cart.
 */
export function QuantityField({ quantity, onSubmit }: Props) {
  const [draft, setDraft] = useState<string>()
  const [isTyping, setTyping] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  const button = useRef<HTMLButtonElement>(null)

  if (!isTyping) {
    return (
      <button
        ref={button}
        type="button"
        className={styles.field}
        aria-label={`Quantidade: ${quantity}, alterar`}
        onClick={() => {
          // within the tap: else an iPhone opens no keyboard
          flushSync(() => setTyping(true))
          field.current?.focus()
        }}
      >
        {quantity}
      </button>
    )
  }

  function end() {
    setTyping(false)
    setDraft(undefined)
    // an emptied field that is only left behind keeps its quantity
    if (draft) onSubmit(draft)
  }

  return (
    <input
      ref={field}
      className={styles.field}
      aria-label="Quantidade"
      inputMode="numeric"
      enterKeyHint="done"
      autoComplete="off"
      value={draft ?? quantity}
      // later: an iPhone puts the caret where the finger is lifted
      onFocus={({ currentTarget: field }) => void setTimeout(() => field.select())}
      onChange={({ currentTarget: field }) => {
        field.value = field.value.replace(/\D/g, '').slice(0, 5)
        setDraft(field.value)
      }}
      onKeyDown={event => {
        if (event.key !== 'Enter') return
        // the same stroke would press the button, and open the field again
        event.preventDefault()
        if (draft === '') onSubmit('')
        flushSync(() => event.currentTarget.blur())
        button.current?.focus()
      }}
      onBlur={end}
    />
  )
}
