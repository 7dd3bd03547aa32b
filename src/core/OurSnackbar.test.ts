/*
 * Checks on fake timers that a notice stays for its minimum time or its reading time, whichever is
 * longer.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { showInfo, snackbarMessage } from './OurSnackbar'

beforeEach(() => {
  vi.useFakeTimers()
  return () => void vi.useRealTimers()
})

// At 15 characters per second, 150 characters take 10 seconds, and 180 take 12, which outlasts the
// requested 8. 1000 characters would take about 67 seconds, but reading time stops at 15.
test.each([
  ['a short text', 'x'.repeat(60), {}, 4],
  ['a long text', 'x'.repeat(150), {}, 10],
  ['a very long text', 'x'.repeat(1000), {}, 15],
  ['a short text that can be undone for two seconds', 'Lista removida', { seconds: 2 }, 2],
  ['a text that must stay longer than it takes to read', 'Pedido recebido', { seconds: 10 }, 10],
  ['a text that takes longer to read than it must stay', 'x'.repeat(180), { seconds: 8 }, 12],
])('%s is visible as long as it should be', (_, text, options, seconds) => {
  showInfo(text, options)
  // Stops one millisecond early, so that a notice which disappears too soon is noticed as well as
  // one which stays too long.
  vi.advanceTimersByTime(seconds * 1000 - 1)
  expect(snackbarMessage.value?.text).toBe(text)
  vi.advanceTimersByTime(1)
  expect(snackbarMessage.value).toBeUndefined()
})
