/*
 * Checks that UTC times are shown three hours earlier, so 01:05 on 1 January becomes 22:05 on 31
 * December.
 */
import { expect, test } from 'vitest'
import { formatDayAndHour } from './formatDayAndHour'

test.each([
  ['2026-05-10T14:30:00.000Z', { day: '10/05/2026', hour: '11:30' }],
  ['2026-01-01T01:05:00Z', { day: '31/12/2025', hour: '22:05' }],
  ['', undefined],
  ['2026-99-10T14:30:00Z', undefined],
])('the desk’s time %j is shown in São Paulo’s time zone', (text, shown) => {
  expect(formatDayAndHour(text)).toEqual(shown)
})
