import { type CSSProperties, useState } from 'react'
import styles from './CustomSwitch.module.css'

type Props = {
  value: boolean
  /** Called at once with the new value. An answer of false, or a promise of it, puts the switch back. */
  onChange: (value: boolean) => unknown
  /** What it switches, for those who can't see it. */
  label: string
  /** Of the track when on. */
  color?: string
  disabled?: boolean
}

/** An on/off switch that moves under the finger, before whoever listens has answered. */
export function CustomSwitch({ value, onChange, label, color, disabled }: Props) {
  const [isOn, setOn] = useState(value)
  const [given, setGiven] = useState(value)
  const [isBusy, setBusy] = useState(false)
  if (given !== value) {
    setGiven(value)
    setOn(value)
  }

  async function toggle() {
    if (isBusy) return
    setOn(!isOn)
    setBusy(true)
    try {
      if ((await onChange(!isOn)) === false) setOn(isOn)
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
