/** Pixels from which on a held button moves a row and no longer clicks. */
const minDragDistance = 6

/** Milliseconds that a row takes at most to come to rest. */
const scrollDuration = 500

/** A mouse moves rows of cards as a finger does: held and drawn sideways. */
export function enableMouseDragging() {
  addEventListener('pointerdown', ({ pointerType, button, target, clientX: start }) => {
    const row = pointerType === 'mouse' && button === 0 && findRow(target as Element)
    if (!row) return
    const { scrollLeft } = row
    const life = new AbortController()
    const { signal } = life
    let way = 0
    let isDragged = false
    const follow = (event: PointerEvent) => {
      way = start - event.clientX
      isDragged ||= Math.abs(way) > minDragDistance
      if (!isDragged) return
      row.style.scrollSnapType = 'none'
      row.scrollLeft = scrollLeft + way
    }
    const release = () => {
      life.abort()
      if (!isDragged) return
      ignoreNextClick()
      scrollToNextCard(row, way > 0)
    }
    addEventListener('pointermove', follow, { signal })
    addEventListener('pointerup', release, { signal })
    addEventListener('pointercancel', release, { signal })
    // neither texts are marked nor pictures drawn out of their cards
    addEventListener('selectstart', preventDefault, { signal })
    addEventListener('dragstart', preventDefault, { signal })
  })
}

const preventDefault = (event: Event) => event.preventDefault()

function findRow(element: Element | null): HTMLElement | undefined {
  if (!element || element.matches('input, textarea, [data-page]')) return
  const isRow = element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto'
  return isRow ? (element as HTMLElement) : findRow(element.parentElement)
}

/** The card under the mouse was held to be moved, not to be opened. */
function ignoreNextClick() {
  const life = new AbortController()
  const ignore = (event: Event) => {
    event.stopPropagation()
    event.preventDefault()
  }
  addEventListener('click', ignore, { capture: true, signal: life.signal })
  setTimeout(() => life.abort())
}

/** At the edge of the next card in the direction of the mouse. */
function scrollToNextCard(row: HTMLElement, isForward: boolean) {
  const edge = row.getBoundingClientRect().left + Number.parseFloat(getComputedStyle(row).paddingLeft)
  const ways = [...row.children].map(card => card.getBoundingClientRect().left - edge)
  const way = isForward ? ways.find(way => way >= 0) : ways.findLast(way => way <= 0)
  row.scrollBy({ left: way ?? 0, behavior: 'smooth' })
  setTimeout(() => {
    row.style.scrollSnapType = ''
  }, scrollDuration)
}
