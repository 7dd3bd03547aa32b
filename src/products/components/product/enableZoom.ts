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
    const growth = scale / view.scale
    applyView({ scale, x: x - (x - view.x) * growth, y: y - (y - view.y) * growth })
  }

  function applyView(next: typeof view) {
    const { scale } = next
    view = { scale, x: limitPosition(next.x, frame.clientWidth, scale), y: limitPosition(next.y, frame.clientHeight, scale) }
    photo.style.transform = scale === 1 ? '' : `translate(${view.x}px, ${view.y}px) scale(${scale})`
    onZoom(scale > 1)
  }

  function onTouchStart(event: TouchEvent) {
    touch = measureTouches(frame, event.touches)
    isTap = event.touches.length === 1
    if (!isTap && event.cancelable) event.preventDefault()
  }

  function onTouchMove(event: TouchEvent) {
    isTap = false
    // one finger on a photo that isn't enlarged scrolls the gallery
    const isGalleryScroll = event.touches.length < 2 && view.scale <= 1
    if (isGalleryScroll || !event.cancelable) return
    event.preventDefault()
    const previous = touch
    touch = measureTouches(frame, event.touches)
    applyView({ ...view, x: view.x + touch.x - previous.x, y: view.y + touch.y - previous.y })
    zoomAround(touch.distance / previous.distance, touch.x, touch.y)
  }

  function onTouchEnd(event: TouchEvent) {
    if (event.touches.length) {
      touch = measureTouches(frame, event.touches)
      return
    }
    if (!isTap) return
    const isDoubleTap = event.timeStamp - lastTap < doubleTap.maxInterval
    lastTap = isDoubleTap ? 0 : event.timeStamp
    if (isDoubleTap) zoomAround(view.scale === 1 ? doubleTap.scale : 1 / view.scale, touch.x, touch.y)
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
  const { naturalWidth = 1, naturalHeight = 1 } = frame.querySelector('img') ?? {}
  const widthRatio = frame.clientWidth / naturalWidth
  const heightRatio = frame.clientHeight / naturalHeight
  return (1.1 * Math.max(widthRatio, heightRatio)) / Math.min(widthRatio, heightRatio) || 1
}

/** Keeps an enlarged photo over the whole frame, and a smaller one in the middle. */
function limitPosition(position: number, frameSize: number, scale: number) {
  const photoSize = frameSize * scale
  if (scale < 1) return (frameSize - photoSize) / 2
  return Math.min(0, Math.max(position, frameSize - photoSize))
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
