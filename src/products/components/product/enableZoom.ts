/** Of the photo that just fits its frame. */
const minScale = 0.8
const doubleTap = { zoom: 2, milliseconds: 300 }

/** Lets fingers enlarge and move the photo that fills a frame. Gives the way to stop it. */
export function enableZoom(frame: HTMLElement, onZoom: (isZoomed: boolean) => void) {
  const photo = frame.firstElementChild as HTMLElement
  let view = { scale: 1, x: 0, y: 0 }
  let fingers = { x: 0, y: 0, spread: 1 }
  let lastTap = 0
  let hasMoved = false

  function zoom(factor: number, x: number, y: number) {
    const scale = Math.min(Math.max(view.scale * factor, minScale), getMaxScale(frame))
    const growth = scale / view.scale
    move({ scale, x: x - (x - view.x) * growth, y: y - (y - view.y) * growth })
  }

  function move(next: typeof view) {
    const { scale } = next
    view = { scale, x: limitPosition(next.x, frame.clientWidth, scale), y: limitPosition(next.y, frame.clientHeight, scale) }
    photo.style.transform = scale === 1 ? '' : `translate(${view.x}px, ${view.y}px) scale(${scale})`
    onZoom(scale > 1)
  }

  function onStart(event: TouchEvent) {
    fingers = readTouches(frame, event.touches)
    hasMoved = event.touches.length > 1
    if (hasMoved && event.cancelable) event.preventDefault()
  }

  function onMove(event: TouchEvent) {
    hasMoved = true
    // a single finger on a photo that fits belongs to the row of photos
    if ((event.touches.length < 2 && view.scale <= 1) || !event.cancelable) return
    event.preventDefault()
    const now = readTouches(frame, event.touches)
    move({ ...view, x: view.x + now.x - fingers.x, y: view.y + now.y - fingers.y })
    zoom(now.spread / fingers.spread, now.x, now.y)
    fingers = now
  }

  function onEnd(event: TouchEvent) {
    if (event.touches.length) {
      fingers = readTouches(frame, event.touches)
      return
    }
    if (hasMoved) return
    const isSecond = event.timeStamp - lastTap < doubleTap.milliseconds
    lastTap = isSecond ? 0 : event.timeStamp
    if (isSecond) zoom(view.scale === 1 ? doubleTap.zoom : 1 / view.scale, fingers.x, fingers.y)
  }

  const listening = new AbortController()
  const options = { signal: listening.signal, passive: false }
  frame.addEventListener('touchstart', onStart, options)
  frame.addEventListener('touchmove', onMove, options)
  frame.addEventListener('touchend', onEnd, options)
  return () => listening.abort()
}

/** A tenth more than what covers the frame. */
function getMaxScale(frame: HTMLElement) {
  const { naturalWidth = 1, naturalHeight = 1 } = frame.querySelector('img') ?? {}
  const ratios = [frame.clientWidth / naturalWidth, frame.clientHeight / naturalHeight]
  return (1.1 * Math.max(...ratios)) / Math.min(...ratios) || 1
}

/** No edge of a large photo leaves the edge of the frame; a small one stays in the middle. */
const limitPosition = (start: number, room: number, scale: number) =>
  scale < 1 ? (room - room * scale) / 2 : Math.min(0, Math.max(start, room - room * scale))

/** The middle between the fingers, and how far they are apart. */
function readTouches(frame: HTMLElement, touches: TouchList) {
  const { left, top } = frame.getBoundingClientRect()
  const one = touches[0]!
  const other = touches[1] ?? one
  return {
    x: (one.clientX + other.clientX) / 2 - left,
    y: (one.clientY + other.clientY) / 2 - top,
    spread: Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) || 1,
  }
}
