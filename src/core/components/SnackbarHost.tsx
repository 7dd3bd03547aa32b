import { useEffect, useRef } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { snackbarMessage } from '#/core/OurSnackbar'
import styles from './SnackbarHost.module.css'

/** Shows the latest notice. Must be inside the topmost open dialog, if any: nothing outside of it can be tapped or read out. */
export function SnackbarHost() {
  const { value: message } = useNotifier(snackbarMessage)
  const element = useRef<HTMLDivElement>(null)

  useEffect(() => {
    const notice = element.current
    if (!message || !notice) return
    const updatePosition = () => notice.style.setProperty('--above-foot', getBottomOffset(notice))
    updatePosition()
    notice.showPopover()
    // repeated, because the notice must stay above the page's bottom bar, which may appear later
    const positionTimer = setInterval(updatePosition, 250)
    return () => {
      clearInterval(positionTimer)
      notice.hidePopover()
    }
  }, [message])

  const action = message?.action

  return (
    // always rendered, because screen readers read new text only in a `status` element that existed before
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

/** Returns how far the notice must be from the bottom of the screen so that it doesn't cover the page's bottom bar or a sheet. */
function getBottomOffset(notice: HTMLElement) {
  const sheet = notice.closest<HTMLElement>('[data-kind="sheet"]')
  // `offsetTop` is where the sheet will stand, although it may still be moving up
  const topOfSheetOrBar = sheet?.offsetTop ?? findBottomBar()?.getBoundingClientRect().top
  // above a sheet that covers more than two thirds of the screen, a notice has no room
  const canStandAbove = topOfSheetOrBar !== undefined && topOfSheetOrBar > innerHeight / 3
  if (!canStandAbove) return '' // the stylesheet then sets the distance from the bottom of the screen
  const heightOfSheetOrBar = Math.max(0, innerHeight - topOfSheetOrBar)
  const gap = 12
  return `${heightOfSheetOrBar + gap}px`
}

/** Finds the bottom bar of the open page: the element right after its `<main>`. */
const findBottomBar = () => document.querySelector('section[data-page]:not([inert]) > main + *')
