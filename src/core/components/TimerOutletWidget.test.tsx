/*
 * Checks the countdown's text for fixed durations, then runs three countdowns on a faked clock to
 * check their shared timer, their end callbacks and the clean-up.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { formatTimeLeft, TimerOutletWidget } from './TimerOutletWidget'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

// Seconds are rounded up, so 0.2 still shows one second. 90,061 seconds are a day, an hour, a
// minute and a second, of which only the day is shown.
test.each([
  [90_061, '1 dia'],
  [172_800, '2 dias'],
  [86_399, '23:59:59'],
  [3661, '01:01:01'],
  [0.2, '00:00:01'],
  [0, undefined],
  [Number.NaN, undefined],
])('%s seconds before the end, the text is "%s"', (seconds, text) => {
  expect(formatTimeLeft(seconds * 1000, 0)).toBe(text)
})

test('all countdowns share one timer, which stops with the last one; each ends once, even if the phone was asleep', () => {
  // From 500 ms, the first end is 2.5 seconds away, shown as 3. After 2500 ms the clock stands at
  // exactly 3000, and that countdown is over.
  vi.useFakeTimers({ now: 500 })
  const onEnd = vi.fn()
  const page = render(
    [3, 4, 7200].map(second => (
      <TimerOutletWidget key={second} end={second * 1000} onEnd={() => onEnd(second)} contentAfterEnd={<p>Oferta encerrada</p>}>
        {timeLeft => <p>{timeLeft}</p>}
      </TimerOutletWidget>
    )),
  )
  const texts = () => [...page.container.querySelectorAll('p')].map(line => line.textContent)
  expect(texts()).toEqual(['00:00:03', '00:00:04', '02:00:00'])
  expect(vi.getTimerCount()).toBe(1)
  act(() => void vi.advanceTimersByTime(2500))
  expect(texts()).toEqual(['Oferta encerrada', '00:00:01', '01:59:57'])

  // Moves the clock without running timers, as sleep does, so a single tick must catch up.
  vi.setSystemTime(3_599_000)
  act(() => void vi.advanceTimersToNextTimer())
  expect(texts().slice(1)).toEqual(['Oferta encerrada', '01:00:00'])
  act(() => void vi.advanceTimersByTime(5000))
  expect(onEnd.mock.calls).toEqual([[3], [4]])
  expect(screen.getAllByText('Oferta encerrada')).toHaveLength(2)

  page.unmount()
  // A tick still pending may run, but must not schedule another.
  vi.runOnlyPendingTimers()
  expect(vi.getTimerCount()).toBe(0)
})
