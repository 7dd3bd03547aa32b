import { act, renderHook } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { useTimeUntilMidnight } from './useTimeUntilMidnight'

test('the time left of the shop’s day is drawn once a second, and the next day follows', () => {
  vi.useFakeTimers({ now: new Date('2026-05-10T23:59:57.400-03:00') })
  const drawn: string[] = []
  renderHook(() => drawn.push(useTimeUntilMidnight().join(':')))
  for (let tenth = 0; tenth < 36; tenth++) act(() => void vi.advanceTimersByTime(100))
  vi.useRealTimers()
  expect(drawn).toEqual(['00:00:02', '00:00:01', '00:00:00', '23:59:59', '23:59:58'])
})
