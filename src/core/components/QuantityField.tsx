import { useState } from 'react'
import styles from './QuantityField.module.css'

type Props = {
  quantity: number
  /** Gets the digits, empty when the field was emptied. */
  onSubmit: (text: string) => void
}

/** Counts once the customer is done typing: by the keyboard's key, or by going on elsewhere. */
export function QuantityField({ quantity, onSubmit }: Props) {
  const [draft, setDraft] = useState<string>()

  function submit(text: string | undefined) {
    setDraft(undefined)
    if (text !== undefined) onSubmit(text)
  }

  return (
    <input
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
        if (draft === '') submit('')
        event.currentTarget.blur()
      }}
      // an emptied field that is only left behind keeps its quantity
      onBlur={() => submit(draft || undefined)}
    />
  )
}
