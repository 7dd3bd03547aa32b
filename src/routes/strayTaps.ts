/** Two taps are a double tap if at most so many milliseconds and pixels lie between them. */
const doubleTapTime = 400
const doubleTapDistance = 24
/** Milliseconds that a customer needs to read a dialog, the order that they are about to place, or its result. */
const readingTime = 1200
/** The button "Finalizar Compra". */
const orderButton = '[data-page=OrderSummaryPage] [data-tone=purchase]'
/** The page after an order. Many customers tap "Finalizar Compra" several times, and this page has other buttons in its place. */
const resultPage = '[data-page=FinishOrderPage]'
/** Dialogs and the page after an order must be read before a tap can be meant for one of their buttons. */
const placesToRead = `dialog, ${resultPage}`

interface Tap {
  time: number
  x: number
  y: number
  /** The button, link or field that was tapped. Null if the tap hit nothing that reacts. */
  control: Element | null
}

let lastTap: Tap = { time: -doubleTapTime, x: -doubleTapDistance, y: -doubleTapDistance, control: null }
/** The time of the latest call of `ignoreTapsBriefly`. */
let lastScreenChange = -readingTime

/** Call this function when a page or a dialog opens or changes, because the customer hasn't read the new content yet. */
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
  // the customer returns from another app, or from a question of the phone, and must read the page again
  for (const event of ['focus', 'visibilitychange']) addEventListener(event, ignoreTapsBriefly)
}

function cancelStrayTap(event: MouseEvent) {
  const target = event.target as HTMLInputElement
  // `timeStamp` is the time of the tap. On a busy phone, this function runs much later.
  const tap: Tap = { time: event.timeStamp, x: event.clientX, y: event.clientY, control: findControl(target) }
  const timeSinceChange = tap.time - lastScreenChange
  const isUnreadOrder = !!target.closest(orderButton) && timeSinceChange < readingTime
  // a tap beside a dialog that has just opened was meant for the page below
  const isMeantForPageBelow = isBackdrop(target) && timeSinceChange < doubleTapTime
  // the browser also reports a click when a button is pressed with a key: its `detail` is 0
  const isByKey = event.detail === 0
  const isOnNewControl = !isByKey && hasControlJustAppeared(tap, target, timeSinceChange)

  const isStray = isUnreadOrder || isMeantForPageBelow || isOnNewControl
  if (!isStray) {
    lastTap = tap
    return
  }
  cancelEvent(event)
  // the reading time starts again: a customer who keeps tapping can neither order nor reach a button of the next page
  if (isUnreadOrder || target.closest(resultPage)) ignoreTapsBriefly()
}

/** Returns true if another control was at this place during the previous tap, and the customer can't have noticed the change. */
function hasControlJustAppeared(tap: Tap, target: Element, timeSinceChange: number) {
  const isSamePlace = Math.hypot(tap.x - lastTap.x, tap.y - lastTap.y) < doubleTapDistance
  const isSameControl = tap.control === lastTap.control
  if (!isSamePlace || isSameControl) return false
  // only a tap on a control can have brought up another one
  const isDoubleTap = !!lastTap.control && tap.time - lastTap.time < doubleTapTime
  const timeToNotice = target.closest(placesToRead) ? readingTime : doubleTapTime
  const isUnnoticed = timeSinceChange < timeToNotice
  return isDoubleTap || isUnnoticed
}

/** Returns the button, link or field that a tap operates, or null if there is none. */
function findControl(target: HTMLInputElement) {
  // after a tap on a label, the browser also clicks its field: both count as the label
  const label = target.labels?.[0]
  if (label) return label
  return isBackdrop(target) ? target : target.closest('button, a, label, input')
}

/** The dark area around a dialog belongs to the `dialog` element. A tap on it closes the dialog. */
const isBackdrop = (target: Element) => target.matches('dialog')

/** Cancels an event before any other listener gets it. Only works in a listener with `capture`. */
export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
