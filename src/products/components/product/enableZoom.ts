/** At scale 1 the photo just fits its frame. The customer can make it a little smaller. */
const minScale = 0.8
const doubleTap = { scale: 2, maxInterval: 300 }

/** Lets the customer enlarge and move the photo inside the frame with their fingers. Returns a function that stops this. */
export function enableZoom(frame: HTMLElement, onZoom: (isZoomed: boolean) => void) {
  const photo = frame.firstElementChild as HTMLElement
  /** The photo's scale, and the position of its top left corner in the frame. */
  let view = { scale: 1, x: 0, y: 0 }
  /** The point midway between the fingers, and their distance from each other, at the latest touch event. */
  let touch = { x: 0, y: 0, distance: 1 }
  let lastTapTime = 0
  /** True while the latest touch can still become a tap: it came from a single finger, which hasn't moved. */
  let mayBeTap = true

  /** Changes the scale, within its limits. What the photo shows at (x, y) stays there. */
  function zoomTo(newScale: number, { x, y }: { x: number; y: number }) {
    const scale = clamp(newScale, minScale, getMaxScale(frame))
    const growth = scale / view.scale
    // The point (x, y) stays in place. Its distance from the photo's top left corner (view.x, view.y) grows with the photo.
    const newDistanceX = (x - view.x) * growth
    const newDistanceY = (y - view.y) * growth
    moveAndScalePhoto({ scale, x: x - newDistanceX, y: y - newDistanceY })
  }

  const movePhoto = (right: number, down: number) => moveAndScalePhoto({ scale: view.scale, x: view.x + right, y: view.y + down })

  function moveAndScalePhoto(next: typeof view) {
    const { scale } = next
    const x = getPositionInFrame(next.x, frame.clientWidth, scale)
    const y = getPositionInFrame(next.y, frame.clientHeight, scale)
    view = { scale, x, y }
    const fitsExactly = scale === 1 // then x and y are 0
    photo.style.transform = fitsExactly ? '' : `translate(${x}px, ${y}px) scale(${scale})`
    onZoom(scale > 1)
  }

  function onTouchStart(event: TouchEvent) {
    touch = measureTouches(frame, event.touches)
    const hasTwoFingers = event.touches.length > 1
    mayBeTap = !hasTwoFingers
    // two fingers enlarge the photo instead of scrolling the gallery
    if (hasTwoFingers && event.cancelable) event.preventDefault()
  }

  function onTouchMove(event: TouchEvent) {
    mayBeTap = false
    const hasTwoFingers = event.touches.length > 1
    const isPhotoEnlarged = view.scale > 1
    // a single finger scrolls the gallery, unless the photo is enlarged
    if (!hasTwoFingers && !isPhotoEnlarged) return
    if (!event.cancelable) return // the browser is already scrolling the gallery
    event.preventDefault()
    const previous = touch
    touch = measureTouches(frame, event.touches)
    movePhoto(touch.x - previous.x, touch.y - previous.y)
    // the photo grows as two fingers move apart
    const growth = hasTwoFingers ? touch.distance / previous.distance : 1
    // also for a single finger, because `zoomTo` shrinks a photo that has become too large since the phone was turned
    zoomTo(view.scale * growth, touch)
  }

  function onTouchEnd(event: TouchEvent) {
    const isStillTouched = event.touches.length > 0
    // measure again from the remaining finger, otherwise the photo would jump
    if (isStillTouched) touch = measureTouches(frame, event.touches)
    else if (mayBeTap) handleTap(event.timeStamp)
  }

  function handleTap(time: number) {
    const isDoubleTap = time - lastTapTime < doubleTap.maxInterval
    // a third quick tap isn't another double tap
    lastTapTime = isDoubleTap ? 0 : time
    if (isDoubleTap) toggleZoom()
  }

  function toggleZoom() {
    const isZoomed = view.scale !== 1
    zoomTo(isZoomed ? 1 : doubleTap.scale, touch)
  }

  const listeners = new AbortController()
  const options = { signal: listeners.signal, passive: false }
  frame.addEventListener('touchstart', onTouchStart, options)
  frame.addEventListener('touchmove', onTouchMove, options)
  frame.addEventListener('touchend', onTouchEnd, options)
  return () => listeners.abort()
}

const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max)

function getMaxScale(frame: HTMLElement) {
  const photo = frame.querySelector('img')
  const isLoading = photo?.naturalWidth === 0
  if (isLoading) return 1
  // if the photo can't be loaded, a square icon replaces the `img`, so use any equal width and height
  const { naturalWidth, naturalHeight } = photo ?? { naturalWidth: 1, naturalHeight: 1 }
  const widthRatio = frame.clientWidth / naturalWidth
  const heightRatio = frame.clientHeight / naturalHeight
  const sizeThatFits = Math.min(widthRatio, heightRatio) // the photo has this size at scale 1
  const sizeThatCovers = Math.max(widthRatio, heightRatio)
  return (sizeThatCovers / sizeThatFits) * 1.1 // a little more than needed to cover the frame
}

/** Returns the photo's left or top edge in the frame: `position`, corrected so that no gap appears. Centres a small photo. */
function getPositionInFrame(position: number, frameSize: number, scale: number) {
  const photoSize = frameSize * scale
  const isSmallerThanFrame = scale < 1
  if (isSmallerThanFrame) return (frameSize - photoSize) / 2 // centres the photo
  // a larger photo must cover the whole frame, without a gap at either edge
  const minPosition = frameSize - photoSize
  return clamp(position, minPosition, 0)
}

/** Returns the point midway between two fingers, relative to the frame, and their distance. For one finger: its point, and 1. */
function measureTouches(frame: HTMLElement, touches: TouchList) {
  const { left, top } = frame.getBoundingClientRect()
  const first = touches[0]!
  const second = touches[1] ?? first
  return {
    x: (first.clientX + second.clientX) / 2 - left,
    y: (first.clientY + second.clientY) / 2 - top,
    // never 0, because `onTouchMove` divides by it
    distance: Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY) || 1,
  }
}
