import { type ButtonHTMLAttributes, useState } from 'react'
import styles from './BusyButton.module.css'

export type BusyButtonProps = Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'onClick'> & {
  /** While the promise runs the button shows that it is busy and ignores taps. */
  onClick?: () => unknown
  /** Work that something else started, such as the sending of the form around the button. */
  isBusy?: boolean
}

/** The behaviour of every button that starts some work; the looks come by `className`. */
export function BusyButton({ onClick, isBusy = false, className = '', children, ...rest }: BusyButtonProps) {
  const [isRunning, setRunning] = useState(false)
  const isWaiting = isBusy || isRunning

  async function run() {
    const work = onClick?.()
    if (!(work instanceof Promise)) return
    setRunning(true)
    try {
      await work
    } finally {
      setRunning(false)
    }
  }

  return (
    // not `disabled` while busy: the button would lose the focus
    <button
      type="button"
      {...rest}
      className={`${styles.button} ${className}`}
      aria-busy={isWaiting}
      aria-disabled={isWaiting || undefined}
      onClick={event => {
        if (isWaiting) event.preventDefault()
        else void run()
      }}
    >
      {children}
    </button>
  )
}
