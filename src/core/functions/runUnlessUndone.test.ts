import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { runUnlessUndone } from './runUnlessUndone'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('each row is taken back by itself, until its time is up', () => {
  const removed: string[] = []
  const undoFirst = runUnlessUndone(2000, () => removed.push('first'))
  vi.advanceTimersByTime(1000)
  const undoSecond = runUnlessUndone(2000, () => removed.push('second'))
  expect(undoFirst()).toBe(true)
  vi.advanceTimersByTime(2000)
  expect(removed).toEqual(['second'])
  expect([undoFirst(), undoSecond()]).toEqual([false, false])
})

test.each([
  ['closes the app', 'pagehide', false],
  ['puts it away, where a phone may end it', 'visibilitychange', true],
])('who %s takes nothing back', (_, event, isHidden) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isHidden)
  const removed: string[] = []
  runUnlessUndone(2000, () => removed.push('kept for good'))
  runUnlessUndone(2000, () => removed.push('taken back'))()
  dispatchEvent(new Event(event))
  vi.advanceTimersByTime(5000)
  expect(removed).toEqual(['kept for good'])
})
