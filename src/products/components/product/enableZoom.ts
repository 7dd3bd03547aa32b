/** At scale 1 the photo just fits its frame. The customer can make it a little smaller. */
const minScale = 0.8
/** At the largest scale, the photo is 1.1 times as large as it must be to cover the whole frame. */
const maxCoverage = 1.1
const doubleTap = { scale: 2, maxInterval: 300 }

/** Lets the customer enlarge and move the photo inside the frame with their fingers. Returns a function that stops this. */
export function enableZoom(frame: HTMLElement, onZoom: (isZoomed: boolean) => void) {
  const photo = frame.firstElementChild as HTMLElement
  /** The photo's scale, and the position of its top left corner in the frame. */
  let view = { scale: 1, x: 0, y: 0 }
  /** The point midway between the fingers, and their distance from each other, at the latest touch event. */
  let touch = { x: 0, y: 0, distance: 1 }
  let lastTap = 0
  /** True if the latest touch came from a single finger that hasn't moved. */
  let isTap = true

  /** Changes the scale. What the photo shows at (x, y) stays there. */
  function zoomAround(factor: number, x: number, y: number) {
    const scale = clamp(view.scale * factor, minScale, getMaxScale(frame))
    // this differs from `factor` if the scale has reached a limit
    const growth = scale / view.scale
    // (view.x, view.y) is the photo's corner. Its distance to the fixed point (x, y) grows with the photo.
    const newDistanceX = (x - view.x) * growth
    const newDistanceY = (y - view.y) * growth
    moveAndScalePhoto({ scale, x: x - newDistanceX, y: y - newDistanceY })
  }

  function moveAndScalePhoto(next: typeof view) {
    const { scale } = next
    const x = limitPosition(next.x, frame.clientWidth, scale)
    const y = limitPosition(next.y, frame.clientHeight, scale)
    view = { scale, x, y }
    photo.style.transform = scale === 1 ? '' : `translate(${x}px, ${y}px) scale(${scale})`
    onZoom(scale > 1)
  }

  function onTouchStart(event: TouchEvent) {
    touch = measureTouches(frame, event.touches)
    const hasTwoFingers = event.touches.length > 1
    isTap = !hasTwoFingers
    // two fingers enlarge the photo instead of scrolling the gallery
    if (hasTwoFingers && event.cancelable) event.preventDefault()
  }

  function onTouchMove(event: TouchEvent) {
    isTap = false
    const isGalleryScroll = event.touches.length < 2 && view.scale <= 1
    // if the browser is already scrolling the gallery, `cancelable` is false, and the photo can't be moved
    if (isGalleryScroll || !event.cancelable) return
    event.preventDefault()
    const previous = touch
    touch = measureTouches(frame, event.touches)
    const movedX = touch.x - previous.x
    const movedY = touch.y - previous.y
    moveAndScalePhoto({ ...view, x: view.x + movedX, y: view.y + movedY })
    // Two fingers also change the photo's scale. A single finger doesn't, because `distance` is then always 1.
    zoomAround(touch.distance / previous.distance, touch.x, touch.y)
  }

  function onTouchEnd(event: TouchEvent) {
    const isStillTouched = event.touches.length > 0
    if (isStillTouched) {
      // measure again from the remaining finger, otherwise the photo would jump
      touch = measureTouches(frame, event.touches)
      return
    }
    if (!isTap) return
    const isDoubleTap = event.timeStamp - lastTap < doubleTap.maxInterval
    // a third quick tap isn't another double tap
    lastTap = isDoubleTap ? 0 : event.timeStamp
    if (isDoubleTap) toggleZoom()
  }

  function toggleZoom() {
    const isZoomed = view.scale !== 1
    const factor = isZoomed ? 1 / view.scale : doubleTap.scale
    zoomAround(factor, touch.x, touch.y)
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
  // a photo that can't be loaded is replaced by a square icon, which isn't an `img`
  const photo = frame.querySelector('img') ?? { naturalWidth: 1, naturalHeight: 1 }
  if (!photo.naturalWidth) return 1 // the photo is still loading
  const widthRatio = frame.clientWidth / photo.naturalWidth
  const heightRatio = frame.clientHeight / photo.naturalHeight
  // enlarged by the smaller ratio, the photo fits into its frame; enlarged by the larger one, it covers the frame
  const fitRatio = Math.min(widthRatio, heightRatio)
  const coverRatio = Math.max(widthRatio, heightRatio)
  // at scale 1, the photo is already enlarged by `fitRatio`, so divide by it
  const coverScale = coverRatio / fitRatio
  return maxCoverage * coverScale
}

function limitPosition(position: number, frameSize: number, scale: number) {
  const photoSize = frameSize * scale
  const isSmallerThanFrame = scale < 1
  if (isSmallerThanFrame) return (frameSize - photoSize) / 2 // centres the photo
  // a larger photo must cover the whole frame, without a gap at either edge
  const minPosition = frameSize - photoSize
  return clamp(position, minPosition, 0)
}

/** Returns the point midway between the fingers, relative to the frame, and their distance: always 1 for a single finger. */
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
