import { useEffect, useRef } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { latestMessage } from '#/core/OurSnackbar'
import styles from './SnackbarHost.module.css'

export function SnackbarHost() {
  const { value: message } = useNotifier(latestMessage)
  const element = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const bar = element.current
    if (!message || !bar) return
    // shown anew each time: the newest popover lies above every open dialog
    if (bar.matches(':popover-open')) bar.hidePopover()
    const place = () => {
      bar.style.bottom = aboveFoot()
    }
    place()
    bar.showPopover()
    // a page that opens with the notice gets its foot later
    const placing = setInterval(place, 250)
    const timer = setTimeout(() => {
      clearInterval(placing)
      bar.hidePopover()
    }, message.seconds * 1000)
    return () => {
      clearInterval(placing)
      clearTimeout(timer)
    }
  }, [message])

  const action = message?.action

  return (
    <div ref={element} popover="manual" role="status" className={`${styles.bar} ${message?.isError ? styles.error : ''}`}>
      {message?.text}
      {action && (
        <button
          type="button"
          onClick={() => {
            element.current?.hidePopover()
            void action.run()
          }}
        >
          {action.label}
        </button>
      )}
    </div>
  )
}

/** Prices and buttons at the foot of the page stay in sight. */
function aboveFoot() {
  const foot = document.querySelector('section[data-page]:not([inert]) > main + *')?.getBoundingClientRect()
  return foot && foot.top > innerHeight / 3 ? `${Math.max(0, innerHeight - foot.top) + 12}px` : ''
}
