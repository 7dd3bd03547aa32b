/** Milliseconds and pixels between the two taps of a double one. */
const doubleTapTime = 400
const doubleTapDistance = 24
/** Milliseconds that it takes to read a dialog, what will be ordered, or what became of the order. */
const readingTime = 1200
/** "Finalizar Compra". */
const orderButton = '[data-page=OrderSummaryPage] [data-tone=purchase]'
/**
 * Dialogs, and the page after the order. A tap at the place of the last one is ignored there for `readingTime`, not only for `doubleTapTime`:
 * customers often tap "Finalizar Compra" several times, and that page has other buttons in its place.
 */
const placesToRead = 'dialog, [data-page=FinishOrderPage]'

let lastTap = { time: -doubleTapTime, x: -doubleTapDistance, y: -doubleTapDistance, control: null as Element | null }
/** When something has come up, or what will be ordered has changed. */
let lastScreenChange = -readingTime

/** A page or a dialog has come up, or shows something else: nobody has read it yet. */
export function ignoreTapsBriefly() {
  lastScreenChange = performance.now()
  // pale until it takes a tap
  document.querySelector(orderButton)?.animate({ opacity: [0.4, 0.4] }, readingTime)
}

/** Where the last tap fell; nothing after a key. */
export const getLastTapPosition = () => (lastTap.x > 0 ? { left: lastTap.x, top: lastTap.y } : undefined)

/** Nobody orders what they can't have read, and no second tap reaches what has come up under the finger. */
export function ignoreStrayTaps() {
  const onClick = (event: MouseEvent) => {
    // not the time of its handling: on a busy phone taps wait in a queue
    const { timeStamp: time, clientX: x, clientY: y } = event
    const target = event.target as HTMLInputElement
    if (target.closest(orderButton) && time - lastScreenChange < readingTime) {
      ignoreTapsBriefly()
      return cancelEvent(event)
    }
    // a tap on a label is followed by one of the browser's own on its field
    const label = target.labels?.[0]
    // a tap beside a dialog, which closes it, falls on the dialog itself
    const control = label ?? (target.matches('dialog') ? target : target.closest('button, a, label, input'))
    const isNear = event.detail > 0 && control !== lastTap.control && Math.hypot(x - lastTap.x, y - lastTap.y) < doubleTapDistance
    // a tap on nothing has brought nothing there: the next one is no second
    const isSecond = !!lastTap.control && time - lastTap.time < doubleTapTime
    const isUnseen = time - lastScreenChange < (target.closest(placesToRead) ? readingTime : doubleTapTime)
    // a tap beside a dialog that was meant for the page below it
    const isBeside = target.matches('dialog') && time - lastScreenChange < doubleTapTime
    if ((isNear && (isSecond || isUnseen)) || isBeside) return cancelEvent(event)
    lastTap = { time, x, y, control }
  }
  addEventListener('click', onClick, { capture: true })
  // another app, or a question of the phone, may have lain over the page
  for (const event of ['focus', 'visibilitychange']) addEventListener(event, ignoreTapsBriefly)
}

/** For who listens before all others: none of them hears of the tap. */
export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
