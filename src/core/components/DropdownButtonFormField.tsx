/*
 * Lets the customer choose a value of any type, although a `<select>` can only hold strings. The
 * options therefore carry their position in `items`: `value` is turned into a position for
 * display, and a change turns the position back into the value for `onChange`. The choice itself
 * is stored by the parent.
 */
import { ChevronDown } from 'lucide-react'
import { useId } from 'react'
import styles from './DropdownButtonFormField.module.css'
import { FieldFrame } from './FieldFrame'

type Props<Value> = {
  label: string
  /**
   * The labels must differ from each other, because they are also the keys of the options.
   */
  items: readonly { value: Value; label: string }[]
  value?: Value | null
  onChange: (value: Value) => void
  /** Shown while nothing is chosen. */
  hint?: string
  error?: string | null
  disabled?: boolean
}

/** A field for choosing one of a few options. It opens the phone's own picker. */
export function DropdownButtonFormField<Value>(props: Props<Value>) {
  const { label, items, value, onChange, hint, error, disabled } = props
  const id = useId()
  // Compares with `===`, so an object must be the same one as in `items`. Without a match this is
  // -1, which selects the hidden option with the hint.
  const chosenIndex = items.findIndex(item => item.value === value)
  return (
    <FieldFrame
      id={id}
      label={label}
      isLabelUp={chosenIndex >= 0 || !!hint}
      message={error}
      disabled={disabled}
      suffix={
        <span className={styles.icon}>
          <ChevronDown size={22} />
        </span>
      }
    >
      <select
        id={id}
        value={chosenIndex}
        disabled={disabled}
        aria-invalid={!!error}
        aria-describedby={error ? `${id}-message` : undefined}
        onChange={event => onChange(items[Number(event.target.value)]!.value)}
      >
        {chosenIndex < 0 && (
          <option value={-1} disabled hidden>
            {hint}
          </option>
        )}
        {items.map((item, index) => (
          <option key={item.label} value={index}>
            {item.label}
          </option>
        ))}
      </select>
    </FieldFrame>
  )
}
