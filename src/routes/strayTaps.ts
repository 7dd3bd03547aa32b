/** Milliseconds and pixels between the two taps of a double one. */
const pause = 400
const reach = 24
/** Milliseconds that it takes to read a dialog, what will be ordered, or what became of the order. */
const rest = 1200
/** "Finalizar Compra". */
const orderButton = '[data-page=OrderSummaryPage] [data-tone=purchase]'
/**
 * Dialogs, and the page after the order. A tap at the place of the last one is ignored there for `rest`, not only for `pause`:
 * customers often tap "Finalizar Compra" several times, and that page has other buttons in its place.
 */
const placesToRead = 'dialog, [data-page=FinishOrderPage]'

let last = { time: -pause, x: -reach, y: -reach, control: null as Element | null }
/** When something has come up, or what will be ordered has changed. */
let arrival = -rest

/** A page or a dialog has come up, or shows something else: nobody has read it yet. */
export function noteArrival() {
  arrival = performance.now()
  // pale until it takes a tap
  document.querySelector(orderButton)?.animate({ opacity: [0.4, 0.4] }, rest)
}

/** Where the last tap fell; nothing after a key. */
export const lastPlace = () => (last.x > 0 ? { left: last.x, top: last.y } : undefined)

/** Nobody orders what they can't have read, and no second tap reaches what has come up under the finger. */
export function ignoreStrayTaps() {
  const onClick = (event: MouseEvent) => {
    // not the time of its handling: on a busy phone taps wait in a queue
    const { timeStamp: time, clientX: x, clientY: y } = event
    const target = event.target as HTMLInputElement
    if (target.closest(orderButton) && time - arrival < rest) {
      noteArrival()
      return ignore(event)
    }
    // a tap on a label is followed by one of the browser's own on its field
    const label = target.labels?.[0]
    // a tap beside a dialog, which closes it, falls on the dialog itself
    const control = label ?? (target.matches('dialog') ? target : target.closest('button, a, label, input'))
    const isNear = event.detail > 0 && control !== last.control && Math.hypot(x - last.x, y - last.y) < reach
    // a tap on nothing has brought nothing there: the next one is no second
    const isSecond = !!last.control && time - last.time < pause
    const isUnseen = time - arrival < (target.closest(placesToRead) ? rest : pause)
    // a tap beside a dialog that was meant for the page below it
    const isBeside = target.matches('dialog') && time - arrival < pause
    if ((isNear && (isSecond || isUnseen)) || isBeside) return ignore(event)
    last = { time, x, y, control }
  }
  addEventListener('click', onClick, { capture: true })
  // another app, or a question of the phone, may have lain over the page
  for (const event of ['focus', 'visibilitychange']) addEventListener(event, noteArrival)
}

/** For who listens before all others: none of them hears of the tap. */
export function ignore(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
