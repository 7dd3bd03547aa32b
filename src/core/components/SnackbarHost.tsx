import { useEffect, useRef } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { snackbarMessage } from '#/core/OurSnackbar'
import styles from './SnackbarHost.module.css'

/** Shows the latest notice. There is one at a time, in the topmost dialog: what lies outside that can't be heard nor tapped. */
export function SnackbarHost() {
  const { value: message } = useNotifier(snackbarMessage)
  const element = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const bar = element.current
    if (!message || !bar) return
    const place = () => {
      bar.style.setProperty('--above-foot', getDistanceFromBottom(bar))
    }
    place()
    bar.showPopover()
    // a page that opens with the notice gets its foot later
    const placing = setInterval(place, 250)
    return () => {
      clearInterval(placing)
      bar.hidePopover()
    }
  }, [message])

  const action = message?.action

  return (
    // always there: a screen reader only tells what comes into a region that it knows
    <div role="status">
      <div ref={element} popover="manual" className={`${styles.bar} ${message?.isError ? styles.error : ''}`}>
        {message?.text}
        {action && (
          <button
            type="button"
            onClick={() => {
              snackbarMessage.value = undefined
              void action.run()
            }}
          >
            {action.label}
          </button>
        )}
      </div>
    </div>
  )
}

/** Prices and buttons at the foot of the page stay in sight, and so does a sheet. */
function getDistanceFromBottom(bar: HTMLElement) {
  const sheet = bar.closest<HTMLElement>('[data-kind="sheet"]')
  const foot = document.querySelector('section[data-page]:not([inert]) > main + *')
  // where the sheet will lie: it may still be rising
  const top = sheet?.offsetTop ?? foot?.getBoundingClientRect().top ?? 0
  return top > innerHeight / 3 ? `${Math.max(0, innerHeight - top) + 12}px` : ''
}
