import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  dayFromToday,
  daysUntil,
  ddmmyyyyToDateTime,
  formatDate,
  hhmmToDateTime,
  isSameMonthDay,
  monthDay,
  parseServerDate,
  parseServerTime,
  weekday,
} from './dates'

const now = new Date(2024, 4, 6, 15, 30)

beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['2024-05-12', new Date(2024, 4, 12)],
  ['2024-05-12T00:00:00', new Date(2024, 4, 12)],
  ['2024-05-12T00:00:00.000Z', new Date(2024, 4, 12)],
  ['12/05/2024', new Date(2024, 4, 12)],
  ['31/02/2024', undefined],
  ['2024-13-01', undefined],
  ['amanhã', undefined],
  ['', undefined],
  [null, undefined],
])('the server date %j is a day at local midnight', (text, date) => {
  expect(parseServerDate(text)).toEqual(date)
})

test.each([
  ['2024-05-12T13:45:00', new Date(2024, 4, 12, 13, 45)],
  ['2024-05-12 13:45:00', new Date(2024, 4, 12, 13, 45)],
  ['2024-05-12T13:45:00Z', new Date(Date.UTC(2024, 4, 12, 13, 45))],
  ['2024-05-12', new Date(2024, 4, 12)],
  ['2024-05-12T99:00', undefined],
  [undefined, undefined],
])('the server time %j is a moment', (text, time) => {
  expect(parseServerTime(text)).toEqual(time)
})

test.each([
  ['12/05/2024', new Date(2024, 4, 12)],
  ['2024-05-12', now],
  ['99/99/2024', now],
  [null, now],
])('%j as dd/MM/yyyy, else now', (text, date) => {
  expect(ddmmyyyyToDateTime(text)).toEqual(date)
})

test('a clock time falls on the given day, midnight on its end', () => {
  const dateNowFromNetwork = new Date(2024, 4, 31, 9)
  expect(hhmmToDateTime('14:05', { dateNowFromNetwork })).toEqual(new Date(2024, 4, 31, 14, 5))
  expect(hhmmToDateTime('00:00', { dateNowFromNetwork })).toEqual(new Date(2024, 5, 1))
  expect(hhmmToDateTime('00:30', { dateNowFromNetwork })).toEqual(new Date(2024, 4, 31, 0, 30))
  expect(hhmmToDateTime('14:05')).toEqual(new Date(2024, 4, 6, 14, 5))
  expect(hhmmToDateTime('', { dateNowFromNetwork })).toEqual(now)
})

test('days are told as customers read them', () => {
  expect(formatDate(new Date(2024, 0, 5))).toBe('05/01/2024')
  expect(weekday(now)).toBe('segunda-feira')
  expect(monthDay(new Date(2024, 2, 1))).toBe('1 de março')
  expect(dayFromToday(1)).toEqual(new Date(2024, 4, 7))
  expect(daysUntil(new Date(2024, 4, 13))).toBe(7)
  expect(daysUntil(new Date(2024, 4, 5, 23))).toBe(-1)
  expect(isSameMonthDay(new Date(2025, 4, 7), dayFromToday(1))).toBe(true)
  expect(isSameMonthDay(new Date(2024, 5, 7), dayFromToday(1))).toBe(false)
})
