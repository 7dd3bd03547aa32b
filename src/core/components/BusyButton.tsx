import { type ButtonHTMLAttributes, useState } from 'react'
import styles from './BusyButton.module.css'

export type BusyButtonProps = Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'onClick'> & {
  /** If it returns a promise, the button shows that it is busy and ignores taps until the promise settles. */
  onClick?: () => unknown
  /** Makes the button busy even if `onClick` isn't running, for example while the button's form is being sent. */
  isBusy?: boolean
}

/** The base of all buttons that start some work. It ignores taps while it is busy. Its looks come from `className`. */
export function BusyButton({ onClick, isBusy = false, className = '', children, ...rest }: BusyButtonProps) {
  const [isRunning, setRunning] = useState(false)
  const isWaiting = isBusy || isRunning

  async function runAndShowBusy() {
    const result = onClick?.()
    if (!(result instanceof Promise)) return
    setRunning(true)
    try {
      await result
    } finally {
      setRunning(false)
    }
  }

  return (
    // a busy button isn't `disabled`, because it would lose the focus
    <button
      type="button"
      {...rest}
      className={`${styles.button} ${className}`}
      aria-busy={isWaiting}
      aria-disabled={isWaiting || undefined}
      onClick={event => {
        if (isWaiting) event.preventDefault()
        else void runAndShowBusy()
      }}
    >
      {children}
    </button>
  )
}
