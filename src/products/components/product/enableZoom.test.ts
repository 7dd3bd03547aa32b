/*
 * Drives `enableZoom` with made-up touch events on plain elements and reads the result from the
 * photo's `transform` and the calls of `onZoom`. The frame contains no `img`, so the photo counts
 * as square and the frame's size alone decides the largest scale.
 */
import { expect, test, vi } from 'vitest'
import { enableZoom } from './enableZoom'

function createZoomablePhoto() {
  const frame = document.createElement('div')
  const photo = frame.appendChild(document.createElement('div'))
  const setFrameSize = (clientWidth: number, clientHeight: number) =>
    Object.defineProperties(frame, {
      clientWidth: { value: clientWidth, configurable: true },
      clientHeight: { value: clientHeight, configurable: true },
    })
  // a square photo in a frame that is three times as high as wide can be enlarged 3.3 times
  setFrameSize(100, 300)
  const onZoom = vi.fn()
  enableZoom(frame, onZoom)
  // Each number is the horizontal position of one finger; no numbers mean that all fingers are
  // lifted.
  const touch = (type: string, ...positions: number[]) => {
    const touches = positions.map(clientX => ({ clientX, clientY: 0 }))
    frame.dispatchEvent(Object.assign(new Event(type, { cancelable: true }), { touches }))
  }
  return { photo, onZoom, touch, setFrameSize }
}

test('after two fingers have enlarged a photo, a double tap makes it exactly as large as before', () => {
  const { photo, onZoom, touch } = createZoomablePhoto()
  const doubleTap = () => {
    for (const _ of [1, 2]) {
      touch('touchstart', 50)
      touch('touchend')
    }
  }

  // A distance of 103 after 100 gives scale 1.03. The double tap sets exactly 1 instead of
  // dividing back, so no rounding error remains in `transform`.
  for (const distance of [103, 107, 149, 161, 187, 197]) {
    touch('touchstart', 0, 100)
    touch('touchmove', 0, distance)
    touch('touchend')
    expect(onZoom).toHaveBeenLastCalledWith(true)
    doubleTap()
    expect([onZoom.mock.lastCall, photo.style.transform]).toEqual([[false], ''])
  }
})

// The pinch gives scale 3, below the limit of 3.3. In the 200 by 100 frame the limit is 2 * 1.1 =
// 2.2.
test('if the phone is turned, one finger makes an enlarged photo as small as the new frame requires', () => {
  const { photo, touch, setFrameSize } = createZoomablePhoto()
  touch('touchstart', 0, 100)
  touch('touchmove', 0, 300)
  touch('touchend')
  setFrameSize(200, 100)
  touch('touchstart', 50)
  touch('touchmove', 60)
  expect(photo.style.transform).toContain('scale(2.2)')
})
