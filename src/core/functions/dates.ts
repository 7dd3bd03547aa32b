// Every day and hour is the shop's, in São Paulo, wherever the phone is: three hours behind the universal time all year.

import { shopNow } from './shopNow'

const behindUtc = 3 * 60 * 60 * 1000
const zone = '-03:00'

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

/** What the shop's clock shows: months count from 1, weekdays from Sunday, which is 0. */
export function shopDateParts(moment: Date | number = shopNow()) {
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

/** The moment when the shop's clock shows this; midnight when only the day is given. */
export const dateAtShopTime = (year: number, month: number, day: number, hour = 0, minute = 0) =>
  new Date(Date.UTC(year, month - 1, day, hour, minute) + behindUtc)

/** The day that an ISO text or "dd/MM/yyyy" names, at midnight, whatever hour and zone follow; none when unreadable. */
export function parseServerDate(text: Text) {
  const iso = /^(\d{4})-(\d\d)-(\d\d)/.exec(text ?? '')
  const [year, month, day] = iso ? iso.slice(1).map(Number) : parseDayMonthYear(text)
  return createDate(year, month, day)
}

/** The moment that an ISO text names: without a zone it is the shop's time. None when unreadable. */
export function parseServerTime(text: Text) {
  if (!text || !/^\d{4}-\d\d-\d\d[T ]/.test(text)) return parseServerDate(text)
  const hasZone = /(Z|[+-]\d\d:?\d\d)$/i.test(text)
  const time = new Date(text.replace(' ', 'T') + (hasZone ? '' : zone))
  return Number.isNaN(time.getTime()) ? undefined : time
}

/** The moment in milliseconds that "dd/MM/yyyy HH:mm:ss" names; NaN when unreadable. */
export function parseClockTime(text: Text) {
  const [, day, month, year, time] = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:\d\d)$/.exec(text ?? '') ?? []
  return Date.parse(`${year}-${month}-${day}T${time}${zone}`)
}

/** "dd/MM/yyyy" as a date; the current time when unreadable. */
export const ddmmyyyyToDateTime = (text: Text) => createDate(...parseDayMonthYear(text)) ?? new Date(shopNow())

/** A clock time "HH:mm" on a given day, where "00:00" is the midnight that ends it; the current time when unreadable. */
export function hhmmToDateTime(text: Text, { dateNowFromNetwork = new Date(shopNow()) } = {}) {
  const [, hour, minute] = /^(\d{1,2}):(\d\d)/.exec(text ?? '')?.map(Number) ?? []
  if (hour === undefined) return new Date(shopNow())
  const { year, month, day } = shopDateParts(dateNowFromNetwork)
  return dateAtShopTime(year, month, day, hour || minute ? hour : 24, minute)
}

/** "14:30" of a text that names a day and a time; empty without a time. */
export const extractTime = (text: Text) => / (\d\d:\d\d)/.exec(text ?? '')?.[1] ?? ''

/** dd/MM/yyyy */
export function formatDate(date: Date) {
  const { year, month, day } = shopDateParts(date)
  return `${formatTwoDigits(day)}/${formatTwoDigits(month)}/${year}`
}

/** "14:30" */
export function formatTime(date: Date) {
  const { hour, minute } = shopDateParts(date)
  return `${formatTwoDigits(hour)}:${formatTwoDigits(minute)}`
}

/** Goes behind an hour that the customer has to keep, where the phone's own clock shows another. */
export const shopTimeZoneNote = () => (new Date().getTimezoneOffset() === behindUtc / 60_000 ? '' : ' (horário de Brasília)')

/** Now, as services write a moment without a zone: "2026-05-10 14:30:00". */
export const shopTimestamp = () => new Date(shopNow() - behindUtc).toISOString().slice(0, 19).replace('T', ' ')

/** "segunda-feira" */
export const formatWeekday = (date: Date) => weekdays[shopDateParts(date).weekday]!

/** "10 de maio" */
export function formatMonthDay(date: Date) {
  const { month, day } = shopDateParts(date)
  return `${day} de ${months[month - 1]}`
}

/** Midnight of the day that lies so many days after today. */
export const dayFromToday = (days: number) => toMidnight(shopNow(), days)

/** How many midnights lie between today and the date; negative for a past one. */
export const daysUntil = (date: Date) => (toMidnight(date).getTime() - dayFromToday(0).getTime()) / (24 * 60 * 60 * 1000)

/** Whether two dates fall on the same day and month; forecasts don't look at the year. */
export const isSameMonthDay = (one: Date, other: Date) => formatMonthDay(one) === formatMonthDay(other)

function toMidnight(moment: Date | number, daysLater = 0) {
  const { year, month, day } = shopDateParts(moment)
  return dateAtShopTime(year, month, day + daysLater)
}

function parseDayMonthYear(text: Text) {
  const [, day, month, year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/.exec(text ?? '')?.map(Number) ?? []
  return [year, month, day] as const
}

function createDate(year = 0, month = 0, day = 0) {
  const date = dateAtShopTime(year, month, day)
  const found = shopDateParts(date)
  return year && found.month === month && found.day === day ? date : undefined
}

const formatTwoDigits = (number: number) => String(number).padStart(2, '0')
