/** Milliseconds and pixels between the two taps of a double one; what has come up takes none where the last one fell for as long. */
const pause = 400
const reach = 24
/** Where a tap binds, whoever taps on and on has to rest for so many milliseconds: they haven't read yet what they agree to. */
const rest = 1200
const binding = 'dialog, [data-page=OrderSummaryPage], [data-page=FinishOrderPage]'

let last = { time: -pause, x: -reach, y: -reach, control: null as Element | null }
/** Where the last control lay: an impatient thumb taps anywhere on a wide button. */
let box = new DOMRect()
/** When the finger was put down; nothing after its click, since screen readers click without one. */
let press: number | undefined
/** When something has come up, or has last held up a tap that binds. */
let arrival = -rest

/** A page, a sheet or a dialog has come up, or has closed and shows what lies below. */
export function noteArrival() {
  arrival = performance.now()
}

/** Where the last tap fell; nothing after a key. */
export const lastPlace = () => (last.x > 0 ? { left: last.x, top: last.y } : undefined)

/** An impatient second tap reaches nothing that came under the finger after the first: a page opened, a dialog closed. */
export function ignoreStrayTaps() {
  const onClick = (event: MouseEvent) => {
    const { timeStamp: time, clientX: x, clientY: y } = event
    const target = event.target as HTMLInputElement
    // a tap on a label is followed by one of the browser's own on its field
    const label = target.labels?.[0]
    // a tap beside a dialog, which closes it, falls on the dialog itself
    const control = label ?? (target.matches('dialog') ? target : target.closest('button, a, label, input'))
    const isOther = event.detail > 0 && control !== last.control
    const isNear = Math.hypot(x - last.x, y - last.y) < reach
    // a tap on nothing has brought nothing there: the next one is no second
    const isSecond = isOther && isNear && !!last.control && time - last.time < pause
    const isBinding = !!target.closest(binding)
    const isWithin = x >= box.left && x <= box.right && y >= box.top && y <= box.bottom
    const isAgain = isOther && (isNear || isWithin) && !(isBack(control) && isBack(last.control))
    // the finger was on what lay there before
    const isHeld = event.detail > 0 && press !== undefined && press < arrival
    press = undefined
    const isUnseen = isHeld || (isAgain && time - arrival < (isBinding ? rest : pause))
    if (isUnseen && isBinding) {
      arrival = time
      // pale until it takes a tap
      if (control?.matches('button')) control.animate({ opacity: [0.4, 0.4] }, rest)
    }
    // a tap beside a dialog that was meant for the page below it
    const isBeside = target.matches('dialog') && time - arrival < pause
    if (isSecond || isUnseen || isBeside) return ignore(event)
    last = { time, x, y, control }
    // while a button is at work, a veil may take the next tap on it
    if (control && !control.matches('dialog')) box = control.getBoundingClientRect()
  }
  // a finger that scrolls clicks on nothing
  const onPress = ({ type, timeStamp }: Event) => {
    press = type === 'pointerdown' ? timeStamp : undefined
  }
  addEventListener('click', onClick, { capture: true })
  addEventListener('pointerdown', onPress, { capture: true })
  addEventListener('pointercancel', onPress, { capture: true })
}

/** Whoever goes back several pages taps the arrows of all of them. */
const isBack = (control: Element | null) => control?.getAttribute('aria-label') === 'Voltar'

/** For who listens before all others: none of them hears of the tap. */
export function ignore(event: Pick<Event, 'stopPropagation' | 'preventDefault'>) {
  event.stopPropagation()
  event.preventDefault()
}
