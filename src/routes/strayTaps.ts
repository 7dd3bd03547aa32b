/** Two taps are a double tap if at most so many milliseconds and pixels are between them. */
const doubleTapTime = 400
const doubleTapDistance = 24
/** Milliseconds that a customer needs to read a dialog, the order that they are about to place, or its result. */
const readingTime = 1200
/** The button "Finalizar Compra". */
const orderButton = '[data-page=OrderSummaryPage] [data-tone=purchase]'
/** The page after an order. Customers often tap "Finalizar Compra" several times, and this page has other buttons at its place. */
const resultPage = '[data-page=FinishOrderPage]'
/** When these have just opened, they ignore a tap at the place of the last one for `readingTime`, not only for `doubleTapTime`. */
const placesToRead = `dialog, ${resultPage}`

let lastTap = { time: -doubleTapTime, x: -doubleTapDistance, y: -doubleTapDistance, control: null as Element | null }
/** When a page or a dialog last opened, or the order on the screen changed. */
let lastScreenChange = -readingTime

/** Call it when a page or a dialog has opened, or its content has changed, because the customer hasn't read it yet. */
export function ignoreTapsBriefly() {
  lastScreenChange = performance.now()
  // the order button is pale while it ignores taps
  document.querySelector(orderButton)?.animate({ opacity: [0.4, 0.4] }, readingTime)
}

/** Returns the position of the last tap, or undefined if the customer has used a key instead. */
export const getLastTapPosition = () => (lastTap.x > 0 ? { left: lastTap.x, top: lastTap.y } : undefined)

/**
 * Ignores taps that the customer didn't mean: on "Finalizar Compra" before they can have read the order, and on a button that has
 * just appeared under their finger.
 */
export function ignoreStrayTaps() {
  addEventListener('click', cancelStrayTap, { capture: true })
  // another app, or a question of the phone, may have covered the page until now
  for (const event of ['focus', 'visibilitychange']) addEventListener(event, ignoreTapsBriefly)
}

function cancelStrayTap(event: MouseEvent) {
  // `timeStamp` is the time of the tap. On a busy phone, this function runs much later.
  const { timeStamp: time, clientX: x, clientY: y } = event
  const target = event.target as HTMLInputElement
  const timeSinceChange = time - lastScreenChange

  const isUnreadOrder = target.closest(orderButton) && timeSinceChange < readingTime
  if (isUnreadOrder) {
    // the time starts again, so that the customer must pause and read
    ignoreTapsBriefly()
    return cancelEvent(event)
  }

  const isDialogEdge = target.matches('dialog')
  const isMeantForPageBelow = isDialogEdge && timeSinceChange < doubleTapTime
  if (isMeantForPageBelow) return cancelEvent(event)

  const control = findControl(target)
  // a key triggers a click with `detail` 0
  const isTap = event.detail > 0
  const isSamePlace = Math.hypot(x - lastTap.x, y - lastTap.y) < doubleTapDistance
  if (isTap && isSamePlace && control !== lastTap.control) {
    // a tap that hit no control can't have brought up this one
    const isDoubleTap = lastTap.control && time - lastTap.time < doubleTapTime
    const isUnread = timeSinceChange < (target.closest(placesToRead) ? readingTime : doubleTapTime)
    if (isDoubleTap || isUnread) {
      // the time starts again, so that not even a long series of taps reaches a button
      if (target.closest(resultPage)) ignoreTapsBriefly()
      return cancelEvent(event)
    }
  }
  lastTap = { time, x, y, control }
}

/** Returns what a tap operates, or null if that is nothing. */
function findControl(target: HTMLInputElement) {
  // after a tap on a label, the browser also clicks its field: both count as the label
  const label = target.labels?.[0]
  if (label) return label
  // a tap beside a dialog hits the dialog itself, and closes it
  return target.matches('dialog') ? target : target.closest('button, a, label, input')
}

/** Cancels an event before any other listener gets it. Only works in a listener with `capture`. */
export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
