/*
 * Checks the order of a lazy picture's attributes and the way a failed picture comes back. The
 * second test replaces `Image` and `IntersectionObserver` with fakes, so that the test itself
 * decides when the place is on the screen and when the picture arrives.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { Picture, ProductImage } from './ProductImage'

afterEach(cleanup)

test('`loading` is set before `src`, because Safari would otherwise load lazy pictures at once', () => {
  render(<ProductImage src="/serra.webp" alt="Serra" />)
  const attributes = screen.getByRole('img').getAttributeNames()
  expect(attributes).toContain('loading')
  expect(attributes.indexOf('loading')).toBeLessThan(attributes.indexOf('src'))
})

test.each([
  ['product', <ProductImage key="product" src="/serra.webp" alt="Serra" />],
  ['banner', <Picture key="banner" src="/serra.webp" alt="Serra" />],
])('the picture of a %s that was lost without network appears when the phone is online and shows its place', (_, element) => {
  const retriedPicture = document.createElement('img')
  vi.stubGlobal('Image', function createPicture() {
    return retriedPicture
  })
  // Does nothing until `observe` has run, which stores the component's callback here.
  let reportPosition = (_: { isIntersecting: boolean }[]) => {}
  vi.stubGlobal('IntersectionObserver', function createObserver(onChange: typeof reportPosition) {
    return { observe: () => (reportPosition = onChange), disconnect() {} }
  })
  render(element)
  const lostPicture = screen.getByRole('img')
  fireEvent.error(lostPicture)
  // Skips the first wait of 5000 ms: `loadNow` clears the timer and observes the parent at once.
  dispatchEvent(new Event('online'))
  reportPosition([{ isIntersecting: false }])
  expect(retriedPicture.hasAttribute('src')).toBe(false) // hundreds of pictures may be missing in a long list
  reportPosition([{ isIntersecting: true }])
  expect(retriedPicture.getAttribute('src')).toBe('/serra.webp')
  // The load handler changes state, so `act` lets the new element render before the next query.
  act(() => void retriedPicture.dispatchEvent(new Event('load')))
  // an element that has failed would stay empty, so there must be a new one
  const picture = screen.getByRole('img')
  expect(picture.getAttribute('src')).toBe('/serra.webp')
  expect(picture).not.toBe(lostPicture)
  vi.unstubAllGlobals()
})
