import { cancelEvent } from './strayTaps'

/** If the mouse moves fewer pixels than this while its button is down, that is a click. */
const minDragDistance = 6

/** Milliseconds after which a row has stopped moving. */
const scrollDuration = 500

/** Lets a mouse move rows of cards as a finger does: by dragging them sideways. */
export function enableMouseDragging() {
  addEventListener('pointerdown', ({ pointerType, button, target, clientX: startX }) => {
    const isMainButton = pointerType === 'mouse' && button === 0
    const row = isMainButton && findScrollableRow(target as Element)
    if (!row) return
    const startScroll = row.scrollLeft
    const untilRelease = new AbortController()
    const { signal } = untilRelease
    let distance = 0
    let isDragged = false
    const drag = (event: PointerEvent) => {
      distance = startX - event.clientX
      isDragged ||= Math.abs(distance) > minDragDistance
      if (!isDragged) return
      row.style.scrollSnapType = 'none'
      row.scrollLeft = startScroll + distance
    }
    const release = () => {
      untilRelease.abort()
      if (!isDragged) return
      ignoreNextClick()
      scrollToNextCard(row, distance > 0)
    }
    addEventListener('pointermove', drag, { signal })
    addEventListener('pointerup', release, { signal })
    addEventListener('pointercancel', release, { signal })
    // otherwise the mouse would select text, or drag a picture out of its card
    addEventListener('selectstart', preventDefault, { signal })
    addEventListener('dragstart', preventDefault, { signal })
  })
}

const preventDefault = (event: Event) => event.preventDefault()

/** Returns the closest element around this one that can be scrolled sideways, if there is one inside the page. */
function findScrollableRow(element: Element | null): HTMLElement | undefined {
  if (!element || element.matches('input, textarea, [data-page]')) return
  const isRow = element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto'
  return isRow ? (element as HTMLElement) : findScrollableRow(element.parentElement)
}

/** Call it after a drag: otherwise releasing the button would open the card under the mouse. */
function ignoreNextClick() {
  const untilNextTask = new AbortController()
  addEventListener('click', cancelEvent, { capture: true, signal: untilNextTask.signal })
  setTimeout(() => untilNextTask.abort())
}

/** Scrolls on in the direction of the drag until a card begins at the row's left edge. */
function scrollToNextCard(row: HTMLElement, isForward: boolean) {
  const edge = row.getBoundingClientRect().left + Number.parseFloat(getComputedStyle(row).paddingLeft)
  const distances = [...row.children].map(card => card.getBoundingClientRect().left - edge)
  const distance = isForward ? distances.find(distance => distance >= 0) : distances.findLast(distance => distance <= 0)
  row.scrollBy({ left: distance ?? 0, behavior: 'smooth' })
  setTimeout(() => {
    row.style.scrollSnapType = ''
  }, scrollDuration)
}
