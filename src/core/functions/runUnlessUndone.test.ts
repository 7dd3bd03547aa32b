/*
 * Checks with fake timers that postponed work runs when its wait ends or the app is left, and that
 * work undone in time doesn't run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { runUnlessUndone } from './runUnlessUndone'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('each removal can be undone separately, until its time is up', () => {
  const removed: string[] = []
  const undoFirst = runUnlessUndone(2000, () => removed.push('first'))
  vi.advanceTimersByTime(1000)
  const undoSecond = runUnlessUndone(2000, () => removed.push('second'))
  expect(undoFirst()).toBe(true)
  // The clock now stands at 3000 ms, exactly when the second work's 2000 ms end, as it was added
  // at 1000.
  vi.advanceTimersByTime(2000)
  expect(removed).toEqual(['second'])
  expect([undoFirst(), undoSecond()]).toEqual([false, false])
})

test.each([
  ['closes the app', 'pagehide', false],
  ['leaves the app, which a phone may then end', 'visibilitychange', true],
])('if the customer %s, pending work runs at once', (_, event, isHidden) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
  const removed: string[] = []
  runUnlessUndone(2000, () => removed.push('not undone'))
  runUnlessUndone(2000, () => removed.push('undone'))()
  dispatchEvent(new Event(event))
  // Goes past both timers, which are still set: work that the event has already run must not run
  // twice.
  vi.advanceTimersByTime(5000)
  expect(removed).toEqual(['not undone'])
})
