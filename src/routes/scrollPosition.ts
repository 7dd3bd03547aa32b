/** The first visible element of a page, with its position and the page's scroll position at the moment when they were saved. */
interface Anchor {
  element: Element
  /** The element's distance in pixels from the top of the page's content, however far it is scrolled. */
  offset: number
  scrollTop: number
}

/** True if the browser itself keeps the visible content in its place when content above it changes its height. */
const hasScrollAnchoring = CSS.supports('overflow-anchor: auto')

/**
 * Keeps the element that the customer is looking at in its place when content above it appears, disappears or changes its height.
 * Most browsers do that themselves (scroll anchoring), but not in a page that is covered by another page. WebKit, the iPhone's
 * engine, never does it.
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
    if (correction) {
      // A scrolling finger would undo the correction, so make it when the finger is lifted. Until then, don't save a new anchor.
      if (isTouched) return
      pageOnTop.scrollTop += correction
    }
    saveAnchor(pageOnTop)
    observeSizesOfChildren(pageOnTop)
  }

  function saveAnchor(page: Element) {
    const element = findFirstVisibleElement(page)
    if (element) anchors.set(page, { element, offset: getOffsetInPage(element, page), scrollTop: page.scrollTop })
    else anchors.delete(page)
  }

  function observeSizesOfChildren(page: Element) {
    for (const part of page.children) {
      // if an element is observed again, the observer calls `keepContentInPlace` again, although nothing has changed
      if (!observed.has(part)) sizeObserver.observe(part)
      observed.add(part)
    }
  }

  function trackTouchAndCorrectScroll({ touches }: TouchEvent) {
    isTouched = touches.length > 0
    // At the start of a touch, this saves the anchor. At the end, it makes the scroll correction that `isTouched` has delayed.
    keepContentInPlace()
  }

  keepContentInPlace()
  const options = { capture: true, passive: true }
  if (hasScrollAnchoring) {
    addEventListener('scrollend', keepContentInPlace, options)
  } else {
    addEventListener('scroll', keepContentInPlace, options)
    for (const name of ['touchstart', 'touchend', 'touchcancel'] as const)
      addEventListener(name, trackTouchAndCorrectScroll, options)
  }
}

/** Returns by how many pixels the page must scroll to keep the anchor in its place, if the content above the anchor has grown. */
function getScrollCorrection(page: Element, anchor: Anchor | undefined) {
  // at the top of the page, correct nothing: new content should push the rest down, so that the customer sees the new content
  const isAtTop = page.scrollTop === 0
  if (isAtTop) return 0
  if (!anchor?.element.isConnected) return 0
  // if the page has scrolled since the anchor was saved, the browser has probably kept the content in its place by itself
  const hasBrowserCorrected = hasScrollAnchoring && page.scrollTop !== anchor.scrollTop
  if (hasBrowserCorrected) return 0
  return Math.round(getOffsetInPage(anchor.element, page) - anchor.offset)
}

const getOffsetInPage = (element: Element, page: Element) => page.scrollTop + element.getBoundingClientRect().top

/** The distance in pixels between two points at which `findFirstVisibleElement` looks for an element. */
const searchStep = 24

/** Returns the first element below the page's top bar. */
function findFirstVisibleElement(page: Element) {
  // start just below the page's top bar: the page's scroll padding is a little higher than the bar
  const barHeight = Number.parseFloat(getComputedStyle(page).scrollPaddingTop)
  for (let y = barHeight; y < innerHeight; y += searchStep) {
    const element = document.elementFromPoint(innerWidth / 2, y)
    if (!element || !page.contains(element)) continue
    // If the point is between two elements, `element` is their container, which is at least as tall as the screen. The container
    // can't be the anchor, because it doesn't move when its content grows. So try a lower point.
    const isContainer = element.clientHeight >= innerHeight
    if (!isContainer) return element
  }
  return undefined
}
