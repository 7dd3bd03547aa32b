import { useEffect, useRef } from 'react'
import { useNotifier, ValueNotifier } from '#/core/ChangeNotifier'
import styles from './OurSnackbar.module.css'

interface Message {
  text: string
  isError: boolean
  seconds: number
}

const latest = new ValueNotifier<Message | undefined>(undefined)

export const OurSnackbar = {
  /** A short notice over whatever is shown. A newer one takes its place. */
  snackBarOf(isError: boolean, text: string, { seconds = 4 } = {}) {
    latest.value = { text, isError, seconds }
  },
}

export function SnackbarHost() {
  const { value: message } = useNotifier(latest)
  const element = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const bar = element.current
    if (!message || !bar) return
    // shown anew each time: the newest popover lies above every open dialog
    if (bar.matches(':popover-open')) bar.hidePopover()
    bar.style.bottom = aboveFoot()
    bar.showPopover()
    const timer = setTimeout(() => bar.hidePopover(), message.seconds * 1000)
    return () => clearTimeout(timer)
  }, [message])

  return (
    <div ref={element} popover="manual" role="status" className={`${styles.bar} ${message?.isError ? styles.error : ''}`}>
      {message?.text}
    </div>
  )
}

/** Prices and buttons at the foot of the page stay in sight. */
function aboveFoot() {
  const foot = document.querySelector('section[data-page]:not([inert]) > main + *')?.getBoundingClientRect()
  return foot && foot.top > innerHeight / 3 ? `${Math.max(0, innerHeight - foot.top) + 12}px` : ''
}
