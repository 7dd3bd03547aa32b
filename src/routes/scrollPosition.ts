/** The first visible element of a page, and the positions of both when they were saved. */
interface Anchor {
  element: Element
  /** The element's distance in pixels from the beginning of the page. */
  offset: number
  scrollTop: number
}

/** True if the browser itself keeps the visible content in its place when content above it changes its height. */
const hasScrollAnchoring = CSS.supports('overflow-anchor: auto')

/**
 * Keeps the element that the customer is looking at in its place when content above it appears, disappears or changes its height.
 * Most browsers do that themselves (scroll anchoring), but not while another page covers this one. WebKit, the iPhone's engine,
 * never does it.
 */
export function keepScrollPosition() {
  const anchors = new WeakMap<Element, Anchor>()
  const observed = new WeakSet<Element>()
  const sizeObserver = new ResizeObserver(keepContentInPlace)
  let isTouched = false

  /** Runs whenever the customer scrolls, and whenever content changes its height. */
  function keepContentInPlace() {
    const pageOnTop = document.querySelector('[data-page]:not([inert])')
    if (!pageOnTop) return
    const correction = getScrollCorrection(pageOnTop, anchors.get(pageOnTop))
    // a finger that is scrolling would undo the correction, so wait until it is lifted
    if (correction && isTouched) return
    if (correction) pageOnTop.scrollTop += correction
    saveAnchor(pageOnTop)
    observeSizes(pageOnTop)
  }

  function saveAnchor(page: Element) {
    const element = findFirstVisibleElement(page)
    if (element) anchors.set(page, { element, offset: getOffsetInPage(element, page), scrollTop: page.scrollTop })
    else anchors.delete(page)
  }

  function observeSizes(page: Element) {
    for (const part of page.children) {
      // if an element is observed again, the observer calls `keepContentInPlace` again, although nothing has changed
      if (!observed.has(part)) sizeObserver.observe(part)
      observed.add(part)
    }
  }

  function handleTouch({ touches }: TouchEvent) {
    isTouched = touches.length > 0
    // when the finger is lifted, this makes the correction that had to wait
    keepContentInPlace()
  }

  keepContentInPlace()
  const options = { capture: true, passive: true }
  if (hasScrollAnchoring) {
    addEventListener('scrollend', keepContentInPlace, options)
  } else {
    addEventListener('scroll', keepContentInPlace, options)
    for (const name of ['touchstart', 'touchend', 'touchcancel'] as const) addEventListener(name, handleTouch, options)
  }
}

/** Returns by how many pixels the page must scroll, because the content above the anchor has grown since the anchor was saved. */
function getScrollCorrection(page: Element, anchor: Anchor | undefined) {
  // at the top of the page, new content should push the old one down, so that the customer sees it
  const isAtTop = page.scrollTop === 0
  if (!anchor?.element.isConnected || isAtTop) return 0
  // if the position has changed, the browser has probably corrected it already
  const hasBrowserCorrected = hasScrollAnchoring && page.scrollTop !== anchor.scrollTop
  if (hasBrowserCorrected) return 0
  return Math.round(getOffsetInPage(anchor.element, page) - anchor.offset)
}

const getOffsetInPage = (element: Element, page: Element) => page.scrollTop + element.getBoundingClientRect().top

/** The distance in pixels between two points at which `findFirstVisibleElement` looks for an element. */
const searchStep = 24

/** Returns the first element below the page's top bar. */
function findFirstVisibleElement(page: Element) {
  // the styles set the scroll padding to the height of the bar
  const barHeight = Number.parseFloat(getComputedStyle(page).scrollPaddingTop)
  for (let y = barHeight; y < innerHeight; y += searchStep) {
    const element = document.elementFromPoint(innerWidth / 2, y)
    if (!element || !page.contains(element)) continue
    // Between two elements, this finds their container, which doesn't move when content inside it grows. So look further down.
    const isContainer = element.clientHeight >= innerHeight
    if (!isContainer) return element
  }
  return undefined
}
