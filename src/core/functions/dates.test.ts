import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  dayFromToday,
  daysUntil,
  ddmmyyyyToDateTime,
  formatDate,
  formatMonthDay,
  formatTime,
  formatWeekday,
  hhmmToDateTime,
  isSameMonthDay,
  parseClockTime,
  parseServerDate,
  parseServerTime,
  shopTimestamp,
  shopTimeZoneNote,
} from './dates'

/** In São Paulo; the tests themselves run in Tokyo, where it is already the next day. */
const at = (text: string) => new Date(`${text}-03:00`)
const now = at('2024-05-06T15:30')

beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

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
])('the server date %j is a day at midnight', (text, date) => {
  expect(parseServerDate(text)).toEqual(date)
})

test.each([
  ['2024-05-12T13:45:00', at('2024-05-12T13:45')],
  ['2024-05-12 13:45:00', at('2024-05-12T13:45')],
  ['2024-05-12T13:45:00Z', at('2024-05-12T10:45')],
  ['2024-05-12T13:45:00-04:00', at('2024-05-12T14:45')],
  ['2024-05-12', at('2024-05-12T00:00')],
  ['2024-05-12T99:00', undefined],
  [undefined, undefined],
])('the server time %j is a moment', (text, time) => {
  expect(parseServerTime(text)).toEqual(time)
})

test.each([
  ['12/05/2024', at('2024-05-12T00:00')],
  ['2024-05-12', now],
  ['99/99/2024', now],
  [null, now],
])('%j as dd/MM/yyyy, else now', (text, date) => {
  expect(ddmmyyyyToDateTime(text)).toEqual(date)
})

test('a clock time falls on the given day, midnight on its end', () => {
  const dateNowFromNetwork = at('2024-05-31T22:00')
  expect(hhmmToDateTime('14:05', { dateNowFromNetwork })).toEqual(at('2024-05-31T14:05'))
  expect(hhmmToDateTime('00:00', { dateNowFromNetwork })).toEqual(at('2024-06-01T00:00'))
  expect(hhmmToDateTime('00:30', { dateNowFromNetwork })).toEqual(at('2024-05-31T00:30'))
  expect(hhmmToDateTime('14:05')).toEqual(at('2024-05-06T14:05'))
  expect(hhmmToDateTime('', { dateNowFromNetwork })).toEqual(now)
})

test('days are told as customers read them', () => {
  expect(formatDate(at('2024-01-05T23:59'))).toBe('05/01/2024')
  expect(formatTime(at('2024-01-05T09:05'))).toBe('09:05')
  expect(shopTimestamp()).toBe('2024-05-06 15:30:00')
  expect(parseClockTime('06/05/2024 15:30:00')).toBe(now.getTime())
  expect(formatWeekday(now)).toBe('segunda-feira')
  expect(formatMonthDay(at('2024-03-01T00:00'))).toBe('1 de março')
  expect(dayFromToday(1)).toEqual(at('2024-05-07T00:00'))
  expect(daysUntil(at('2024-05-13T00:00'))).toBe(7)
  expect(daysUntil(at('2024-05-05T23:00'))).toBe(-1)
  expect(isSameMonthDay(at('2025-05-07T23:00'), dayFromToday(1))).toBe(true)
  expect(isSameMonthDay(at('2024-06-07T00:00'), dayFromToday(1))).toBe(false)
})

test.each([
  ['São Paulo', 180, ''],
  ['Manaus', 240, ' (horário de Brasília)'],
])('whose clock an hour is told by: on a phone in %s', (_, offset, words) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset)
  expect(shopTimeZoneNote()).toBe(words)
})
