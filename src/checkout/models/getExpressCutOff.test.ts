/*
 * Checks that the cut-off lies as far ahead of the phone's clock as the closing time lies after
 * the service's own time, and that it is null where that distance can't be told or has run out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getExpressCutOff } from './getExpressCutOff'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-02T10:20:00') }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['an hour ahead, though the phone’s clock is wrong', '2026-03-02T13:00:00', '14:00', 60],
  ['an hour ahead, whatever time zone the service names', '2026-03-02T13:00:00.000Z', '14:00', 60],
  ['an hour ahead, whatever form the service’s date has', '02/03/2026 13:00:00', '14:00', 60],
  ['at the midnight that ends the day', '2026-03-02T23:30:00', '00:00', 30],
  ['null if it has passed', '2026-03-02T14:00:00', '14:00', null],
  ['null without the service’s time', undefined, '14:00', null],
  ['null without a cut-off time', '2026-03-02T13:00:00', undefined, null],
  ['null if its hour can’t be read', '2026-03-02T05:00:00', '14h', null],
])('the cut-off is %s', (_, dataAtual, horarioDeCorte, minutes) => {
  const cutOff = getExpressCutOff({ dataAtual, horarioDeCorte })
  // `&&` passes a null cut-off through, so one assertion serves both kinds of row. With the clock
  // frozen at 10:20, a cut-off of 11:20 gives 60.
  expect(cutOff && (cutOff.getTime() - Date.now()) / 60_000).toBe(minutes)
})
