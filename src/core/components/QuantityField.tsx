import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import styles from './QuantityField.module.css'

type Props = {
  quantity: number
  /**
   * Runs with the typed digits when the customer presses Enter or leaves the field. If the field is empty, only Enter runs this,
   * with an empty text, which stands for a quantity of 1.
   */
  onSubmit: (text: string) => void
}

/**
 * A field for the quantity of a product. The new quantity counts when the customer presses Enter or leaves the field.
 * Until it is tapped, it is only a button, because browsers examine every text field of a page. In a cart with very many
 * products, that would take seconds.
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
          setDraft(undefined)
          // draws the field at once, because an iPhone opens its keyboard only if the field gets the focus during the tap
          flushSync(() => setTyping(true))
          field.current?.focus()
        }}
      >
        {quantity}
      </button>
    )
  }

  function closeAndSubmit() {
    setTyping(false)
    if (draft) onSubmit(draft) // without a typed text, the quantity stays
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
      // selects the text only after the tap: an iPhone moves the caret when the finger is lifted, which would end the selection
      onFocus={({ currentTarget: field }) => void setTimeout(() => field.select())}
      onChange={({ currentTarget: field }) => {
        field.value = field.value.replace(/\D/g, '').slice(0, 5)
        setDraft(field.value)
      }}
      onKeyDown={event => {
        if (event.key !== 'Enter') return
        // below, a button replaces the field and gets the focus: without this line, Enter would press it and open the field again
        event.preventDefault()
        // submit an empty text here, because `closeAndSubmit`, which runs on `blur()`, ignores it
        if (draft === '') onSubmit('')
        flushSync(() => event.currentTarget.blur())
        button.current?.focus()
      }}
      onBlur={closeAndSubmit}
    />
  )
}
