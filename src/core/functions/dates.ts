// All dates and times are in the shop's time zone (São Paulo), wherever the phone is.

import { shopNow } from './shopNow'

/** Milliseconds that the time in São Paulo is behind UTC. It is the same in summer and in winter. */
const behindUtc = 3 * 60 * 60 * 1000
const shopTimeZone = '-03:00'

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

/** Returns the date and the time in São Paulo at a moment, by default now. Month 1 is January, weekday 0 is Sunday. */
export function getShopDateParts(moment: Date | number = shopNow()) {
  // the UTC methods of this date return the time in São Paulo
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

/** Creates a date from a day and a time in São Paulo. Without an hour, the time is midnight. */
export const createShopDate = (year: number, month: number, day: number, hour = 0, minute = 0) =>
  new Date(Date.UTC(year, month - 1, day, hour, minute) + behindUtc)

/**
 * Returns the day of a text such as "2024-05-10" or "10/05/2024", at midnight in São Paulo. Ignores a time and a time zone after
 * the day. Returns undefined if there is no valid date.
 */
export function parseServerDate(text: Text) {
  const isoDate = /^(\d{4})-(\d\d)-(\d\d)/.exec(text ?? '')
  if (!isoDate) return parseDayMonthYear(text)
  const [, year, month, day] = isoDate
  return createDateIfValid(Number(year), Number(month), Number(day))
}

/**
 * Parses a date such as "2024-05-10T14:30:00" or "10/05/2024 14:30:00", with or without a time. A missing time means midnight, a
 * missing time zone means São Paulo. Returns undefined if the date isn't valid.
 */
export function parseServerDateTime(text: Text) {
  if (!text) return undefined
  const yearFirstText = text.replace(/^(\d\d)\/(\d\d)\/(\d{4})/, '$3-$2-$1')
  const hasTime = /^\d{4}-\d\d-\d\d[T ]/.test(yearFirstText)
  if (!hasTime) return parseServerDate(text)
  const hasTimeZone = /(Z|[+-]\d\d:?\d\d)$/i.test(yearFirstText)
  const isoText = yearFirstText.replace(' ', 'T')
  const date = new Date(hasTimeZone ? isoText : isoText + shopTimeZone)
  return Number.isNaN(date.getTime()) ? undefined : date
}

/** Parses "dd/MM/yyyy HH:mm:ss" and returns milliseconds. Returns NaN if the text has another format. */
export function parseBrazilianDateTimeToMs(text: Text) {
  const match = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:\d\d)$/.exec(text ?? '')
  if (!match) return Number.NaN
  const [, day, month, year, time] = match
  return Date.parse(`${year}-${month}-${day}T${time}${shopTimeZone}`)
}

/** Parses "dd/MM/yyyy". Returns the current time if the text contains no valid date. */
export const ddmmyyyyToDateTime = (text: Text) => parseDayMonthYear(text) ?? new Date(shopNow())

/** Turns "14:30" into this time on the day of `dateNowFromNetwork`. Returns the start of that day if the text has another format. */
export function hhmmToDateTime(text: Text, { dateNowFromNetwork: today = new Date(shopNow()) } = {}) {
  const match = /^(\d{1,2}):(\d\d)/.exec(text ?? '')
  // The texts are cut-off times. One that can't be read counts as passed long ago: with the current time, a page would see the
  // cut-off pass after each answer, and load again without end.
  if (!match) return getStartOfDay(today)
  const [, hour = 0, minute = 0] = match.map(Number)
  const { year, month, day } = getShopDateParts(today)
  // a cut-off at "00:00" is the midnight at the end of the day, not the one at its start
  const isMidnight = hour === 0 && minute === 0
  return createShopDate(year, month, day, isMidnight ? 24 : hour, minute)
}

/** Returns "14:30" for "10/05/2024 14:30:00" and for "2024-05-10T14:30:00". Empty if the text has no time. */
export function extractTime(text: Text) {
  const hasIsoTime = /^\d{4}-\d\d-\d\dT/.test(text ?? '')
  const isoTime = hasIsoTime ? parseServerDateTime(text) : undefined // may be in another time zone
  return isoTime ? formatTime(isoTime) : (/ (\d\d:\d\d)/.exec(text ?? '')?.[1] ?? '')
}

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

/** Returns a note to show behind a time, as in "14:30 (horário de Brasília)". Empty if the phone has the time of Brasília too. */
export const getShopTimeZoneNote = () => (new Date().getTimezoneOffset() === behindUtc / 60_000 ? '' : ' (horário de Brasília)')

/** Returns the current time in the format of the services: "2026-05-10 14:30:00". */
export const getShopTimestamp = () => new Date(shopNow() - behindUtc).toISOString().slice(0, 19).replace('T', ' ')

/** "segunda-feira" */
export const formatWeekday = (date: Date) => weekdays[getShopDateParts(date).weekday]!

/** "10 de maio" */
export function formatDayAndMonth(date: Date) {
  const { month, day } = getShopDateParts(date)
  return `${day} de ${months[month - 1]}`
}

export const getDayFromToday = (days: number) => getStartOfDay(shopNow(), days)

/** Counts the days from today to the date: 0 for today, 1 for tomorrow, -1 for yesterday. Ignores the time of day. */
export const countDaysUntil = (date: Date) =>
  (getStartOfDay(date).getTime() - getDayFromToday(0).getTime()) / (24 * 60 * 60 * 1000)

/** Ignores the year, because delivery forecasts don't show it. */
export const isSameDayAndMonth = (one: Date, other: Date) => formatDayAndMonth(one) === formatDayAndMonth(other)

export function getStartOfDay(moment: Date | number, daysLater = 0) {
  const { year, month, day } = getShopDateParts(moment)
  return createShopDate(year, month, day + daysLater) // 32 May becomes 1 June
}

/** Returns the day of a text such as "10/05/2024", at midnight in São Paulo. Returns undefined if there is no valid date. */
function parseDayMonthYear(text: Text) {
  const match = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/.exec(text ?? '') // a time may follow
  if (!match) return undefined
  const [, day, month, year] = match
  return createDateIfValid(Number(year), Number(month), Number(day))
}

function createDateIfValid(year: number, month: number, day: number) {
  if (year === 0) return undefined // "0000" stands for a missing year, but `Date` would turn it into 1900
  const date = createShopDate(year, month, day)
  // `Date` turns 31 February into a day in March, so the date is valid only if its month and day are still the same
  const created = getShopDateParts(date)
  const isSameDay = created.month === month && created.day === day
  return isSameDay ? date : undefined
}

/** Converts seconds into hours, minutes and seconds, such as `['05', '03', '09']`. */
export function splitIntoHoursMinutesSeconds(totalSeconds: number) {
  const hours = Math.floor(totalSeconds / 3600)
  const minutes = Math.floor(totalSeconds / 60) % 60
  const seconds = totalSeconds % 60
  return [hours, minutes, seconds].map(formatTwoDigits)
}

const formatTwoDigits = (number: number) => String(number).padStart(2, '0')

/** Returns "1 dia útil" or "3 dias úteis". */
export const formatWorkingDays = (days: number) => `${days} ${days < 2 ? 'dia útil' : 'dias úteis'}`
