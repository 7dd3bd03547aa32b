import { cancelEvent } from './strayTaps'

/** If the mouse moves by no more pixels than this while its button is down, that is a click. */
const maxClickDistance = 6

/** Milliseconds that a row needs to scroll to the next card. */
const scrollDuration = 500

/** Lets a mouse move rows of cards as a finger does: by dragging them sideways. */
export function enableRowDragging() {
  addEventListener('pointerdown', ({ pointerType, button, target, clientX }) => {
    const isMainMouseButton = pointerType === 'mouse' && button === 0
    if (!isMainMouseButton) return
    const row = findScrollableRow(target as Element)
    if (row) dragUntilRelease(row, clientX)
  })
}

function dragUntilRelease(row: HTMLElement, startX: number) {
  const startScroll = row.scrollLeft
  const dragListeners = new AbortController()
  const { signal } = dragListeners
  /** Positive if the mouse has moved to the left. */
  let scrollDistance = 0
  let isDragged = false
  const scrollRowWithMouse = (event: PointerEvent) => {
    scrollDistance = startX - event.clientX
    if (Math.abs(scrollDistance) > maxClickDistance) isDragged = true
    if (!isDragged) return
    // otherwise the row would jump from card to card instead of following the mouse
    row.style.scrollSnapType = 'none'
    row.scrollLeft = startScroll + scrollDistance
  }
  const endDrag = () => {
    dragListeners.abort()
    if (!isDragged) return
    ignoreNextClick()
    snapToCard(row, { isForward: scrollDistance > 0 })
  }
  addEventListener('pointermove', scrollRowWithMouse, { signal })
  addEventListener('pointerup', endDrag, { signal })
  addEventListener('pointercancel', endDrag, { signal })
  // otherwise the mouse would select text, or drag a picture out of its card
  addEventListener('selectstart', preventDefault, { signal })
  addEventListener('dragstart', preventDefault, { signal })
}

const preventDefault = (event: Event) => event.preventDefault()

/** Returns the closest element, this one included, that can be scrolled sideways. Undefined if there is none. */
function findScrollableRow(element: Element | null): HTMLElement | undefined {
  // the search ends at the whole page, which isn't a row
  if (!element || element.matches('[data-page]')) return undefined
  // dragging in a text field selects its text
  if (element.matches('input, textarea')) return undefined
  const isRow = element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto'
  return isRow ? (element as HTMLElement) : findScrollableRow(element.parentElement)
}

/** Ignores the click that the browser reports after a drag. It would open the card under the mouse. */
function ignoreNextClick() {
  addEventListener('click', cancelEvent, { capture: true })
  // the browser reports the click of a drag right after the mouse button is released, so any later click is the customer's
  setTimeout(() => removeEventListener('click', cancelEvent, { capture: true }))
}

/** Scrolls on in the direction of the drag until a card begins at the row's left edge, unless one already does. */
function snapToCard(row: HTMLElement, { isForward }: { isForward: boolean }) {
  const edge = row.getBoundingClientRect().left + Number.parseFloat(getComputedStyle(row).paddingLeft)
  const distancesFromEdge = [...row.children].map(card => card.getBoundingClientRect().left - edge)
  // if a card already begins exactly at the edge, both distances are 0, and the row doesn't scroll
  const distanceToNextCard = distancesFromEdge.find(distance => distance >= 0)
  const distanceToPreviousCard = distancesFromEdge.findLast(distance => distance <= 0)
  const distance = isForward ? distanceToNextCard : distanceToPreviousCard
  row.scrollBy({ left: distance ?? 0, behavior: 'smooth' })
  // `scrollRowWithMouse` has switched off the browser's own snapping of cards. Switch it on again when the row has stopped.
  setTimeout(() => {
    row.style.scrollSnapType = ''
  }, scrollDuration)
}
