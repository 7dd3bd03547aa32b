import { type CSSProperties, useState } from 'react'
import styles from './CustomSwitch.module.css'

type Props = {
  value: boolean
  /** Gets the new value and saves it. If it returns false, or a promise of false, the switch moves back. It must not throw. */
  onChange: (value: boolean) => unknown
  /** Tells screen readers what is switched. */
  label: string
  /** The colour of the track while the switch is on. */
  color?: string
  disabled?: boolean
}

/** An on/off switch. It moves at once, before the change is saved. */
export function CustomSwitch({ value, onChange, label, color, disabled }: Props) {
  const [isOn, setOn] = useState(value)
  const [previousValue, setPreviousValue] = useState(value)
  const [isBusy, setBusy] = useState(false)
  if (previousValue !== value) {
    setPreviousValue(value)
    setOn(value)
  }

  async function toggle() {
    if (isBusy) return
    const newValue = !isOn
    setOn(newValue)
    setBusy(true)
    try {
      const answer = await onChange(newValue)
      const isRefused = answer === false // most handlers return nothing, which counts as saved
      if (isRefused) setOn(!newValue)
    } finally {
      setBusy(false)
    }
  }

  return (
    <button
      type="button"
      role="switch"
      aria-checked={isOn}
      aria-label={label}
      disabled={disabled}
      className={styles.switch}
      style={color ? ({ '--on': color } as CSSProperties) : undefined}
      onClick={toggle}
    />
  )
}
