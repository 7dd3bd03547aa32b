/*
 * Fakes the window's sizes in the order in which Android changes them: first the visual viewport,
 * then the page.
 */
import { expect, test, vi } from 'vitest'
import { syncKeyboardHeightToCss } from './keyboard'

test('nothing counts as covered any more when the page itself has shrunk, even if it does so later than `visualViewport`', () => {
  const viewport = Object.assign(new EventTarget(), { height: 800, scale: 1 })
  vi.stubGlobal('visualViewport', viewport)
  vi.stubGlobal('innerHeight', 800)
  syncKeyboardHeightToCss()
  const getCoveredHeight = () => document.documentElement.style.getPropertyValue('--covered')

  viewport.height = 500
  viewport.dispatchEvent(new Event('resize'))
  // 800 - 500 * 1 = 300, because the page still has its full height.
  expect(getCoveredHeight()).toBe('300px')
  vi.stubGlobal('innerHeight', 500)
  dispatchEvent(new Event('resize'))
  expect(getCoveredHeight()).toBe('0px')
})
