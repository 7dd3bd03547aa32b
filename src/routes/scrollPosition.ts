/** The element that the customer is looking at. */
interface Anchor {
  element: Element
  /** Its distance in pixels from the beginning of the page. */
  offset: number
  /** How far the page was scrolled when this was noted. */
  scrollTop: number
}

const hasScrollAnchoring = CSS.supports('overflow-anchor: auto')

/**
 * Keeps the element that the customer is looking at in its place when content above it appears, disappears or changes its height.
 * Most browsers do that themselves (scroll anchoring), but not while another page covers this one. WebKit, the iPhone's engine,
 * never does it.
 */
export function keepScrollPosition() {
  const anchors = new WeakMap<Element, Anchor>()
  const observed = new WeakSet<Element>()
  const sizeObserver = new ResizeObserver(correctScrollAndSaveAnchor)
  let isTouched = false

  function correctScrollAndSaveAnchor() {
    const page = document.querySelector('[data-page]:not([inert])')
    if (!page) return
    const growth = measureGrowthAboveAnchor(page, anchors.get(page))
    // a finger that is scrolling would undo the change: `correctScrollAndSaveAnchor` runs again when it is lifted
    if (growth && isTouched) return
    if (growth) page.scrollTop += growth
    const element = findFirstVisibleElement(page)
    if (element) anchors.set(page, { element, offset: getOffsetInPage(element, page), scrollTop: page.scrollTop })
    else anchors.delete(page)
    observeSizes(page)
  }

  function observeSizes(page: Element) {
    for (const part of page.children) {
      if (!observed.has(part)) sizeObserver.observe(part)
      observed.add(part)
    }
  }

  correctScrollAndSaveAnchor()
  const options = { capture: true, passive: true }
  if (hasScrollAnchoring) return addEventListener('scrollend', correctScrollAndSaveAnchor, options)
  addEventListener('scroll', correctScrollAndSaveAnchor, options)
  const onTouch = ({ touches }: TouchEvent) => {
    isTouched = touches.length > 0
    correctScrollAndSaveAnchor()
  }
  for (const name of ['touchstart', 'touchend', 'touchcancel'] as const) addEventListener(name, onTouch, options)
}

/** Returns by how many pixels the content above the anchor has grown since the anchor was noted. */
function measureGrowthAboveAnchor(page: Element, anchor: Anchor | undefined) {
  // at the top of the page, the customer should see new content
  if (!anchor?.element.isConnected || !page.scrollTop) return 0
  // the browser has already corrected the position, or the customer has scrolled
  if (hasScrollAnchoring && page.scrollTop !== anchor.scrollTop) return 0
  return Math.round(getOffsetInPage(anchor.element, page) - anchor.offset)
}

const getOffsetInPage = (element: Element, page: Element) => page.scrollTop + element.getBoundingClientRect().top

/**
 * Returns the first element below the page's top bar. In a gap between two elements, the browser finds the container around them.
 * That is useless as an anchor, because it doesn't move, so elements as high as the screen are ignored.
 */
function findFirstVisibleElement(page: Element) {
  const barHeight = Number.parseFloat(getComputedStyle(page).scrollPaddingTop)
  for (let y = barHeight; y < innerHeight; y += 24) {
    const element = document.elementFromPoint(innerWidth / 2, y)
    if (element && page.contains(element) && element.clientHeight < innerHeight) return element
  }
}
