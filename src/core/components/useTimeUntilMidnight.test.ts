/*
 * Runs the countdown hook on a fake clock across midnight and records what each render returns.
 */
import { act, renderHook } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { useTimeUntilMidnight } from './useTimeUntilMidnight'

test('the time until midnight in São Paulo changes once a second, and starts again after midnight', () => {
  // 2.6 seconds are left, which round up to 3, minus 1 gives "00:00:02". The 36 steps end at
  // 00:00:01, exactly on the fifth value.
  vi.useFakeTimers({ now: new Date('2026-05-10T23:59:57.400-03:00') })
  const renderedTimes: string[] = []
  renderHook(() => renderedTimes.push(useTimeUntilMidnight().join(':')))
  for (let tenth = 0; tenth < 36; tenth++) act(() => void vi.advanceTimersByTime(100))
  vi.useRealTimers()
  expect(renderedTimes).toEqual(['00:00:02', '00:00:01', '00:00:00', '23:59:59', '23:59:58'])
})
