// All dates and times are those of the shop in São Paulo, wherever the phone is.

import { shopNow } from './shopNow'

/** Milliseconds that São Paulo is behind UTC, in summer and in winter. */
const behindUtc = 3 * 60 * 60 * 1000
const timeZone = '-03:00'

const weekdays = ['domingo', 'segunda-feira', 'terça-feira', 'quarta-feira', 'quinta-feira', 'sexta-feira', 'sábado']
const months = [
  'janeiro',
  'fevereiro',
  'março',
  'abril',
  'maio',
  'junho',
  'julho',
  'agosto',
  'setembro',
  'outubro',
  'novembro',
  'dezembro',
]

type Text = string | null | undefined

/** The date and the time in the shop. Month 1 is January, weekday 0 is Sunday. */
export function getShopDateParts(moment: Date | number = shopNow()) {
  // the UTC methods of this date return the shop's time
  const clock = new Date(Number(moment) - behindUtc)
  return {
    year: clock.getUTCFullYear(),
    month: clock.getUTCMonth() + 1,
    day: clock.getUTCDate(),
    weekday: clock.getUTCDay(),
    hour: clock.getUTCHours(),
    minute: clock.getUTCMinutes(),
  }
}

/** Creates a date from the time in the shop. Without an hour, it is midnight. */
export const createShopDate = (year: number, month: number, day: number, hour = 0, minute = 0) =>
  new Date(Date.UTC(year, month - 1, day, hour, minute) + behindUtc)

/**
 * Returns the day in an ISO date or in "dd/MM/yyyy", at midnight. Ignores a time and a time zone after it. Returns undefined if
 * there is no valid date.
 */
export function parseServerDate(text: Text) {
  const iso = /^(\d{4})-(\d\d)-(\d\d)/.exec(text ?? '')
  const [year, month, day] = iso ? iso.slice(1).map(Number) : parseDayMonthYear(text)
  return createDateIfValid(year, month, day)
}

/** Parses an ISO date with a time. Without a time zone, it is the shop's time. Returns undefined if it isn't valid. */
export function parseServerDateTime(text: Text) {
  if (!text || !/^\d{4}-\d\d-\d\d[T ]/.test(text)) return parseServerDate(text)
  const hasZone = /(Z|[+-]\d\d:?\d\d)$/i.test(text)
  const time = new Date(text.replace(' ', 'T') + (hasZone ? '' : timeZone))
  return Number.isNaN(time.getTime()) ? undefined : time
}

/** Parses "dd/MM/yyyy HH:mm:ss" and returns milliseconds. Returns NaN if it isn't valid. */
export function parseBrazilianDateTime(text: Text) {
  const [, day, month, year, time] = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:\d\d)$/.exec(text ?? '') ?? []
  return Date.parse(`${year}-${month}-${day}T${time}${timeZone}`)
}

/** Parses "dd/MM/yyyy". Returns the current time if it isn't valid. */
export const ddmmyyyyToDateTime = (text: Text) => createDateIfValid(...parseDayMonthYear(text)) ?? new Date(shopNow())

/** Returns the time "HH:mm" on a day. "00:00" is midnight at the end of it. Returns the current time if it isn't valid. */
export function hhmmToDateTime(text: Text, { dateNowFromNetwork = new Date(shopNow()) } = {}) {
  const [, hour, minute] = /^(\d{1,2}):(\d\d)/.exec(text ?? '')?.map(Number) ?? []
  if (hour === undefined) return new Date(shopNow())
  const { year, month, day } = getShopDateParts(dateNowFromNetwork)
  const isMidnight = hour === 0 && !minute
  return createShopDate(year, month, day, isMidnight ? 24 : hour, minute)
}

/** Returns "14:30" for "10/05/2024 14:30:00". Empty if the text has no time. */
export const extractTime = (text: Text) => / (\d\d:\d\d)/.exec(text ?? '')?.[1] ?? ''

/** "10/05/2024" */
export function formatDate(date: Date) {
  const { year, month, day } = getShopDateParts(date)
  return `${formatTwoDigits(day)}/${formatTwoDigits(month)}/${year}`
}

/** "14:30" */
export function formatTime(date: Date) {
  const { hour, minute } = getShopDateParts(date)
  return `${formatTwoDigits(hour)}:${formatTwoDigits(minute)}`
}

/**
 * Put this after a time that the customer must not miss. It adds " (horário de Brasília)" if the phone is in another time zone,
 * and is empty otherwise.
 */
export const getShopTimeZoneNote = () => (new Date().getTimezoneOffset() === behindUtc / 60_000 ? '' : ' (horário de Brasília)')

/** The current time in the format of the services: "2026-05-10 14:30:00". */
export const getShopTimestamp = () => new Date(shopNow() - behindUtc).toISOString().slice(0, 19).replace('T', ' ')

/** "segunda-feira" */
export const formatWeekday = (date: Date) => weekdays[getShopDateParts(date).weekday]!

/** "10 de maio" */
export function formatMonthDay(date: Date) {
  const { month, day } = getShopDateParts(date)
  return `${day} de ${months[month - 1]}`
}

/** Returns midnight at the start of a day. 0 is today, 1 is tomorrow. */
export const getDayFromToday = (days: number) => getStartOfDay(shopNow(), days)

/** Counts the days from today to the date: 0 for today, 1 for tomorrow, -1 for yesterday. The time doesn't matter. */
export const countDaysUntil = (date: Date) =>
  (getStartOfDay(date).getTime() - getDayFromToday(0).getTime()) / (24 * 60 * 60 * 1000)

/** Tells whether two dates have the same day and month. The year doesn't matter, because forecasts don't show it. */
export const isSameMonthDay = (one: Date, other: Date) => formatMonthDay(one) === formatMonthDay(other)

function getStartOfDay(moment: Date | number, daysLater = 0) {
  const { year, month, day } = getShopDateParts(moment)
  return createShopDate(year, month, day + daysLater)
}

function parseDayMonthYear(text: Text) {
  const [, day, month, year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/.exec(text ?? '')?.map(Number) ?? []
  return [year, month, day] as const
}

/** Returns undefined for a day that doesn't exist: `Date` would turn 31 February into a day in March. */
function createDateIfValid(year = 0, month = 0, day = 0) {
  const date = createShopDate(year, month, day)
  const created = getShopDateParts(date)
  const isRealDay = created.month === month && created.day === day
  return year && isRealDay ? date : undefined
}

const formatTwoDigits = (number: number) => String(number).padStart(2, '0')
