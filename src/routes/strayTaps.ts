/** The longest time in milliseconds, and the longest distance in pixels, between the two taps of a double tap. */
const doubleTapTime = 400
const doubleTapDistance = 24
/** Milliseconds that a customer needs to read a dialog, the summary before an order, or the page after it. */
const readingTime = 1200
const orderButton = '[data-page=OrderSummaryPage] [data-tone=purchase]'
/**
 * The page after an order. At first, a button that appears at the place of the last tap ignores taps, because many customers tap
 * "Finalizar Compra" several times.
 */
const resultPage = '[data-page=FinishOrderPage]'
/** The places where a new button under the customer's finger ignores taps for the `readingTime`, and not only for a moment. */
const placesToRead = `dialog, ${resultPage}`

interface Tap {
  time: number
  x: number
  y: number
  /** The button, link or field that was tapped. Null if the tap hit nothing that reacts. */
  control: Element | null
  /** True if a key has pressed the button: the browser reports a click for that too. */
  isByKey?: boolean
}

let lastTap: Tap = { time: -doubleTapTime, x: -doubleTapDistance, y: -doubleTapDistance, control: null }
/** The time at which the customer has begun to read what is on the screen now. */
let readingStart = -readingTime

/** Call this function when a page or a dialog opens or changes, because the customer hasn't read the new content yet. */
export function ignoreTapsBriefly() {
  // `cancelStrayTap` compares the time of each tap with this time, to find taps that come too early
  readingStart = performance.now()
  dimOrderButton()
}

/** Dims the order button for the `readingTime`, because the button ignores all taps during that time. */
function dimOrderButton() {
  document.querySelector(orderButton)?.animate({ opacity: [0.4, 0.4] }, readingTime)
}

/** Returns the position of the last tap. Undefined if the customer hasn't tapped yet, or has last used a key. */
export const getLastTapPosition = () => (lastTap.x > 0 ? { left: lastTap.x, top: lastTap.y } : undefined)

/**
 * Ignores taps that the customer didn't mean: on "Finalizar Compra" before they can have read the order, and on a button or a
 * field that has just appeared under their finger.
 */
export function ignoreStrayTaps() {
  addEventListener('mousedown', keepFocusOnStrayTap, { capture: true })
  addEventListener('click', cancelStrayTap, { capture: true })
  // These events occur when the customer comes back from another app or from a dialog of the phone. A tap at this moment was
  // probably not meant for the page, because the customer hasn't read the page again yet.
  for (const event of ['focus', 'visibilitychange']) addEventListener(event, ignoreTapsBriefly)
}

/**
 * Keeps the focus where it is if the tap is stray. A browser moves the focus at `mousedown`, before the click, also for a finger.
 * So without this, a stray tap on a field would put the cursor there although its click is cancelled.
 */
function keepFocusOnStrayTap(event: MouseEvent) {
  const target = event.target as Element
  const tap = createTap(event, target)
  if (isMeantForOldContent(tap, target, tap.time - readingStart)) event.preventDefault()
}

function cancelStrayTap(event: MouseEvent) {
  const target = event.target as Element
  const tap = createTap(event, target)
  const timeSpentReading = tap.time - readingStart
  const isOrderTapTooEarly = !!target.closest(orderButton) && timeSpentReading < readingTime
  // the order button ignores all taps at first; other buttons ignore only taps that were meant for what was there before
  const isStray = isOrderTapTooEarly || isMeantForOldContent(tap, target, timeSpentReading)
  if (!isStray) {
    lastTap = tap // stray taps aren't saved: otherwise, a second one on the same control would count as meant
    return
  }
  cancelEvent(event)
  // Some customers tap "Finalizar Compra" again and again. Ignore their taps until they pause. Otherwise they could order by
  // accident, or press a button of the page after the order.
  const mayBeRepeatedOrderTap = isOrderTapTooEarly || target.closest(resultPage)
  if (mayBeRepeatedOrderTap) ignoreTapsBriefly()
}

/** `timeStamp` is the time of the tap: on a busy phone, the listener runs much later. `detail` is 0 if a key was pressed. */
function createTap({ timeStamp: time, clientX: x, clientY: y, detail }: MouseEvent, target: Element): Tap {
  return { time, x, y, control: findControl(target), isByKey: detail === 0 }
}

/** Returns true if the customer meant what was there before a page or a dialog opened or closed. */
function isMeantForOldContent(tap: Tap, target: Element, timeSpentReading: number) {
  // a tap beside a dialog that has just opened was meant for the page below
  if (isBackdrop(target) && timeSpentReading < doubleTapTime) return true
  if (tap.isByKey) return false // a key presses the button that has the focus, not one that has appeared under a finger
  return hasControlJustAppeared(tap, target, timeSpentReading)
}

/** Returns true if the last tap hit something else at this place, and the customer can't know yet what is there now. */
function hasControlJustAppeared(tap: Tap, target: Element, timeSpentReading: number) {
  const isSamePlace = Math.hypot(tap.x - lastTap.x, tap.y - lastTap.y) < doubleTapDistance
  const isSameControl = tap.control === lastTap.control
  if (!isSamePlace || isSameControl) return false
  // a tap on a field only puts the cursor there or opens a list, so the customer needn't have read the dialog
  const isField = target.matches('input:not([type="checkbox"], [type="radio"]), select, textarea')
  const mustRead = !!target.closest(placesToRead) && !isField
  const timeToNotice = mustRead ? readingTime : doubleTapTime
  const isTooNewToNotice = timeSpentReading < timeToNotice
  const isDoubleTap = tap.time - lastTap.time < doubleTapTime
  // if the first of two quick taps hit a control, that tap may have brought up the new control under the customer's finger
  const mayFirstTapHaveOpenedIt = isDoubleTap && !!lastTap.control
  return isTooNewToNotice || mayFirstTapHaveOpenedIt
}

/** Returns the button, link or field that a tap operates, or null if there is none. */
function findControl(target: Element) {
  // After a tap on a label, the browser also reports a click on the label's field. Both count as a tap on the label.
  const label = (target as HTMLInputElement).labels?.[0]
  if (label) return label
  // a tap on the dark area around a dialog closes the dialog, so the area counts as a control
  if (isBackdrop(target)) return target
  return target.closest('button, a, label, input')
}

/** Returns true for the dark area around a dialog: a tap there hits the `dialog` element itself, not the content in it. */
const isBackdrop = (target: Element) => target.matches('dialog')

/** Cancels an event before any other listener gets it. Only works in a listener with `capture`. */
export function cancelEvent(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
