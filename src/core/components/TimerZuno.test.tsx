/*
 * Checks the sentence for several remaining times, and that `onEnd` runs once for a cut-off
 * reached on screen, but not for one already past or after removal. Fake timers drive the
 * countdown.
 */
import { act, cleanup, render } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TimerZuno } from './TimerZuno'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const now = new Date('2026-03-02T10:00:00')
const timer = (seconds: number, onEnd?: () => void) => (
  <TimerZuno now={now} cutOff={new Date(now.getTime() + seconds * 1000)} onEnd={onEnd} />
)

// Minutes are rounded down: 119 seconds give 1 min, and 59 seconds give none, hence the sentence
// without a number. 7500 seconds are 125 minutes, so 2h and 5 min.
test.each([
  [59, 'Coprando em alguns segundos'],
  [119, 'Comprando dentro do próximo 1 min'],
  [59 * 60, 'Comprando dentro dos próximos 59 min'],
  [3600, 'Comprando dentro da próxima 1h'],
  [2 * 3600 + 5 * 60, 'Comprando dentro das próximas 2h e 5 min'],
  [0, ''],
  [-5, ''],
])('%i seconds before the cut-off: "%s"', (seconds, text) => {
  expect(render(timer(seconds)).container.textContent).toBe(text)
})

test('calls `onEnd` once, even if the phone was asleep, and shows nothing from then on', () => {
  const onEnd = vi.fn()
  const { container } = render(timer(90, onEnd))
  act(() => void vi.advanceTimersByTime(89_000))
  expect(onEnd).not.toHaveBeenCalled()
  // The clock jumps from 89 to 149 seconds without running a timer, so the cut-off at 90 is
  // already past when the next one runs.
  vi.setSystemTime(Date.now() + 60_000)
  act(() => void vi.advanceTimersByTime(5000))
  expect(onEnd).toHaveBeenCalledTimes(1)
  expect(container.textContent).toBe('')
})

test.each([
  ['it appears after the cut-off', -1],
  ['it is removed before the cut-off', 30],
])('does not call `onEnd` if %s', (_, seconds) => {
  const onEnd = vi.fn()
  const { unmount } = render(timer(seconds, onEnd))
  act(() => void vi.advanceTimersByTime(5000))
  unmount()
  // Removed with 25 seconds left; these 60 seconds would expose a timer that had survived.
  act(() => void vi.advanceTimersByTime(60_000))
  expect(onEnd).not.toHaveBeenCalled()
})
