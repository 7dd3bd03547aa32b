/** Milliseconds and pixels between the two taps of a double one. */
const pause = 400
const reach = 24

/** The second tap of a double one reaches nothing that came under the finger only with the first: a dialog closed, a page opened. */
export function ignoreStrayTaps() {
  let last = { time: -pause, x: 0, y: 0, control: null as Element | null }
  const onClick = (event: MouseEvent) => {
    const { timeStamp: time, clientX: x, clientY: y } = event
    const target = event.target as HTMLInputElement
    // a tap on a label is followed by one of the browser's own on its field
    const label = target.labels?.[0]
    // a tap beside a dialog, which closes it, falls on the dialog itself
    const control = label ?? (target.matches('dialog') ? target : target.closest('button, a, label, input'))
    // a tap on nothing has brought nothing there: the next one is no second
    const isSecond = last.control && event.detail > 0 && time - last.time < pause && Math.hypot(x - last.x, y - last.y) < reach
    if (isSecond && control !== last.control) {
      event.stopPropagation()
      event.preventDefault()
    } else {
      last = { time, x, y, control }
    }
  }
  addEventListener('click', onClick, { capture: true })
}
