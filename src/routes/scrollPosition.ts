interface Anchor {
  thing: Element
  /** Pixels from the beginning of the page. */
  way: number
  scrolled: number
}

const hasScrollAnchoring = CSS.supports('overflow-anchor: auto')

/**
 * What a customer looks at stays where it is, whatever comes or goes above it. The iPhone's engine never sees to that,
 * others only while the page is open, and not while another one covers it.
 */
export function keepScrollPosition() {
  const places = new WeakMap<Element, Anchor>()
  const watched = new WeakSet<Element>()
  const sizes = new ResizeObserver(look)
  let isTouched = false

  function look() {
    const page = document.querySelector('[data-page]:not([inert])')
    if (!page) return
    const growth = measureGrowthAbove(page, places.get(page))
    // a finger would take back what is done under it
    if (growth && isTouched) return
    if (growth) page.scrollTop += growth
    const thing = findFirstVisible(page)
    if (thing) places.set(page, { thing, way: getOffsetInPage(thing, page), scrolled: page.scrollTop })
    else places.delete(page)
    watch(page)
  }

  function watch(page: Element) {
    for (const part of page.children) {
      if (!watched.has(part)) sizes.observe(part)
      watched.add(part)
    }
  }

  look()
  const options = { capture: true, passive: true }
  if (hasScrollAnchoring) return addEventListener('scrollend', look, options)
  addEventListener('scroll', look, options)
  const follow = ({ touches }: TouchEvent) => {
    isTouched = touches.length > 0
    look()
  }
  for (const name of ['touchstart', 'touchend', 'touchcancel'] as const) addEventListener(name, follow, options)
}

/** What has come above the thing since it was last seen, in pixels. */
function measureGrowthAbove(page: Element, place: Anchor | undefined) {
  // whoever is at the top sees what is new there
  if (!place?.thing.isConnected || !page.scrollTop) return 0
  if (hasScrollAnchoring && page.scrollTop !== place.scrolled) return 0
  return Math.round(getOffsetInPage(place.thing, page) - place.way)
}

const getOffsetInPage = (thing: Element, page: Element) => page.scrollTop + thing.getBoundingClientRect().top

/** What stands first below the page's bar. Between two things lies what holds them all, which never moves. */
function findFirstVisible(page: Element) {
  for (let y = Number.parseFloat(getComputedStyle(page).scrollPaddingTop); y < innerHeight; y += 24) {
    const thing = document.elementFromPoint(innerWidth / 2, y)
    if (thing && page.contains(thing) && thing.clientHeight < innerHeight) return thing
  }
}
