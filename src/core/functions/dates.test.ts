/*
 * Checks that dates are read, calculated and formatted by São Paulo's clock, whatever the time
 * zone of the device. The expected values come from `at()`, which names the offset explicitly, and
 * the current time is frozen at `now`, so results that depend on it can be compared exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  countDaysUntil,
  ddmmyyyyToDateTime,
  extractTime,
  formatDate,
  formatDayAndMonth,
  formatTime,
  formatWeekday,
  getDayFromToday,
  getShopTimestamp,
  getShopTimeZoneNote,
  hhmmToDateTime,
  isSameDayAndMonth,
  parseBrazilianDateTimeToMs,
  parseServerDate,
  parseServerDateTime,
} from './dates'

/** Creates a date from a time in São Paulo. The tests run in Tokyo, where it may already be the next day. */
const at = (text: string) => new Date(`${text}-03:00`)
/**
 * In Tokyo this is already 03:30 on 7 May, so code that used the device's own day would be one day
 * off.
 */
const now = at('2024-05-06T15:30')

beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

// Only the written day counts: midnight UTC on 12 May is still 21:00 on 11 May in São Paulo, yet
// the result is the 12th. 31 February would roll over to 2 March, and is rejected because the
// month has changed.
test.each([
  ['2024-05-12', at('2024-05-12T00:00')],
  ['2024-05-12T00:00:00', at('2024-05-12T00:00')],
  ['2024-05-12T00:00:00.000Z', at('2024-05-12T00:00')],
  ['12/05/2024', at('2024-05-12T00:00')],
  ['31/02/2024', undefined],
  ['2024-13-01', undefined],
  ['amanhã', undefined],
  ['', undefined],
  [null, undefined],
])('parseServerDate() returns midnight of the day in %j', (text, date) => {
  expect(parseServerDate(text)).toEqual(date)
})

// Here a time zone in the text does count: 13:45 UTC is 10:45 in São Paulo, and 13:45 at -04:00 is
// 14:45.
test.each([
  ['2024-05-12T13:45:00', at('2024-05-12T13:45')],
  ['2024-05-12 13:45:00', at('2024-05-12T13:45')],
  ['12/05/2024 13:45:00', at('2024-05-12T13:45')],
  ['12/05/2024', at('2024-05-12T00:00')],
  ['2024-05-12T13:45:00Z', at('2024-05-12T10:45')],
  ['2024-05-12T13:45:00-04:00', at('2024-05-12T14:45')],
  ['2024-05-12', at('2024-05-12T00:00')],
  ['2024-05-12T99:00', undefined],
  [undefined, undefined],
])('parseServerDateTime() returns the time in %j', (text, time) => {
  expect(parseServerDateTime(text)).toEqual(time)
})

test.each([
  ['12/05/2024', at('2024-05-12T00:00')],
  ['2024-05-12', now],
  ['99/99/2024', now],
  [null, now],
])('ddmmyyyyToDateTime() parses only dd/MM/yyyy and otherwise returns the current time: %j', (text, date) => {
  expect(ddmmyyyyToDateTime(text)).toEqual(date)
})

test('hhmmToDateTime() returns a time on the given day, and for 00:00 the midnight at its end', () => {
  // This is 1 June in Tokyo, so the results also show that the day is taken from São Paulo.
  const dateNowFromNetwork = at('2024-05-31T22:00')
  expect(hhmmToDateTime('14:05', { dateNowFromNetwork })).toEqual(at('2024-05-31T14:05'))
  // "00:00" is calculated as hour 24, which carries over from 31 May to 1 June. "00:30" stays at
  // the start of the given day.
  expect(hhmmToDateTime('00:00', { dateNowFromNetwork })).toEqual(at('2024-06-01T00:00'))
  expect(hhmmToDateTime('00:30', { dateNowFromNetwork })).toEqual(at('2024-05-31T00:30'))
  expect(hhmmToDateTime('14:05')).toEqual(at('2024-05-06T14:05'))
})

test.each(['', '14h', undefined])('hhmmToDateTime() takes the unreadable time %j for one that has passed', text => {
  const dateNowFromNetwork = at('2024-05-31T22:00')
  expect(hhmmToDateTime(text, { dateNowFromNetwork })).toEqual(at('2024-05-31T00:00'))
  expect(hhmmToDateTime(text)).toEqual(at('2024-05-06T00:00'))
})

// A text with "T" is parsed as a moment, so 17:30 UTC becomes 14:30. From the others the digits
// after the space are taken as they stand.
test.each([
  ['10/05/2024 14:30:00', '14:30'],
  ['2024-05-10 14:30:00', '14:30'],
  ['2024-05-10T14:30:00', '14:30'],
  ['2024-05-10T17:30:00.000Z', '14:30'],
  ['10/05/2024', ''],
  ['2024-05-10', ''],
  [undefined, ''],
])('extractTime() returns the time in %j', (text, time) => {
  expect(extractTime(text)).toBe(time)
})

test('dates are formatted and compared by the shop’s time', () => {
  expect(formatDate(at('2024-01-05T23:59'))).toBe('05/01/2024')
  expect(formatTime(at('2024-01-05T09:05'))).toBe('09:05')
  expect(getShopTimestamp()).toBe('2024-05-06 15:30:00')
  expect(parseBrazilianDateTimeToMs('06/05/2024 15:30:00')).toBe(now.getTime())
  expect(formatWeekday(now)).toBe('segunda-feira')
  expect(formatDayAndMonth(at('2024-03-01T00:00'))).toBe('1 de março')
  expect(getDayFromToday(1)).toEqual(at('2024-05-07T00:00'))
  // Only 6 days and 8.5 hours lie between, but the count goes from midnight to midnight, which
  // gives 7.
  expect(countDaysUntil(at('2024-05-13T00:00'))).toBe(7)
  expect(countDaysUntil(at('2024-05-05T23:00'))).toBe(-1)
  expect(isSameDayAndMonth(at('2025-05-07T23:00'), getDayFromToday(1))).toBe(true)
  expect(isSameDayAndMonth(at('2024-06-07T00:00'), getDayFromToday(1))).toBe(false)
})

// Offsets are minutes behind UTC: 180 equals São Paulo's three hours and gives no note, while 240
// does.
test.each([
  ['São Paulo', 180, ''],
  ['Manaus', 240, ' (horário de Brasília)'],
])('the shop’s time zone is named only if the phone has another one: in %s', (_, offset, note) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset)
  expect(getShopTimeZoneNote()).toBe(note)
})
