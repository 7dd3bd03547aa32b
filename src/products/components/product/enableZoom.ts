/** At scale 1 the photo just fits its frame. */
const minScale = 0.8
const doubleTap = { scale: 2, maxInterval: 300 }

/** Lets the customer enlarge and move the photo inside the frame with their fingers. Returns a function that stops this. */
export function enableZoom(frame: HTMLElement, onZoom: (isZoomed: boolean) => void) {
  const photo = frame.firstElementChild as HTMLElement
  let view = { scale: 1, x: 0, y: 0 }
  let touch = { x: 0, y: 0, distance: 1 }
  let lastTap = 0
  let isTap = true

  /** Changes the scale around a point of the frame, which stays in its place. */
  function zoomAround(factor: number, x: number, y: number) {
    const scale = Math.min(Math.max(view.scale * factor, minScale), getMaxScale(frame))
    // the distance from the photo's corner to the point grows with the photo
    const growth = scale / view.scale
    const distanceX = (x - view.x) * growth
    const distanceY = (y - view.y) * growth
    applyView({ scale, x: x - distanceX, y: y - distanceY })
  }

  function applyView(next: typeof view) {
    const { scale } = next
    const x = limitPosition(next.x, frame.clientWidth, scale)
    const y = limitPosition(next.y, frame.clientHeight, scale)
    view = { scale, x, y }
    photo.style.transform = scale === 1 ? '' : `translate(${x}px, ${y}px) scale(${scale})`
    onZoom(scale > 1)
  }

  function onTouchStart(event: TouchEvent) {
    touch = measureTouches(frame, event.touches)
    isTap = event.touches.length === 1
    // two fingers enlarge the photo instead of scrolling the gallery
    if (!isTap && event.cancelable) event.preventDefault()
  }

  function onTouchMove(event: TouchEvent) {
    isTap = false
    const isGalleryScroll = event.touches.length < 2 && view.scale <= 1
    if (isGalleryScroll || !event.cancelable) return
    event.preventDefault()
    const previous = touch
    touch = measureTouches(frame, event.touches)
    // the photo first follows the fingers, and then grows or shrinks with the distance between them
    applyView({ ...view, x: view.x + touch.x - previous.x, y: view.y + touch.y - previous.y })
    zoomAround(touch.distance / previous.distance, touch.x, touch.y)
  }

  function onTouchEnd(event: TouchEvent) {
    const isFingerLeft = event.touches.length > 0
    if (isFingerLeft) {
      touch = measureTouches(frame, event.touches)
      return
    }
    if (!isTap) return
    const isDoubleTap = event.timeStamp - lastTap < doubleTap.maxInterval
    if (!isDoubleTap) {
      lastTap = event.timeStamp
      return
    }
    lastTap = 0
    const isZoomed = view.scale !== 1
    // a zoomed photo returns to scale 1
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

/** Returns the scale at which the photo covers the frame with 10 % to spare, or 1 until the photo is loaded. */
function getMaxScale(frame: HTMLElement) {
  // if the photo can't be loaded, there is a square picture instead
  const photo = frame.querySelector('img') ?? { naturalWidth: 1, naturalHeight: 1 }
  if (!photo.naturalWidth) return 1
  const widthRatio = frame.clientWidth / photo.naturalWidth
  const heightRatio = frame.clientHeight / photo.naturalHeight
  // at scale 1 the smaller ratio makes the photo fit, and the larger one would make it cover the frame
  return (1.1 * Math.max(widthRatio, heightRatio)) / Math.min(widthRatio, heightRatio)
}

/** Keeps an enlarged photo over the whole frame, and a smaller one in the middle. */
function limitPosition(position: number, frameSize: number, scale: number) {
  const photoSize = frameSize * scale
  const freeSpace = frameSize - photoSize
  if (scale < 1) return freeSpace / 2
  // at 0 the photo starts with the frame, and at `freeSpace`, which is negative here, it ends with the frame
  return Math.min(0, Math.max(position, freeSpace))
}

/** Returns the point between the fingers, relative to the frame, and the distance between them. */
function measureTouches(frame: HTMLElement, touches: TouchList) {
  const { left, top } = frame.getBoundingClientRect()
  const first = touches[0]!
  const second = touches[1] ?? first
  return {
    x: (first.clientX + second.clientX) / 2 - left,
    y: (first.clientY + second.clientY) / 2 - top,
    distance: Math.hypot(first.clientX - second.clientX, first.clientY - second.clientY) || 1,
  }
}
