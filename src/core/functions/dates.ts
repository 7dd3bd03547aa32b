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

/** The day that an ISO text or "dd/MM/yyyy" names, at local midnight, whatever hour and zone follow; none when unreadable. */
export function parseServerDate(text: Text) {
  const iso = /^(\d{4})-(\d\d)-(\d\d)/.exec(text ?? '')
  const [year, month, day] = iso ? iso.slice(1).map(Number) : dayMonthYear(text)
  return localDay(year, month, day)
}

/** The moment that an ISO text names: without a zone it is local time. None when unreadable. */
export function parseServerTime(text: Text) {
  if (!text || !/^\d{4}-\d\d-\d\d[T ]/.test(text)) return parseServerDate(text)
  const time = new Date(text.replace(' ', 'T'))
  return Number.isNaN(time.getTime()) ? undefined : time
}

/** The moment in milliseconds that a local "dd/MM/yyyy HH:mm:ss" names; NaN when unreadable. */
export function parseClockTime(text: Text) {
  const [, day, month, year, time] = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:\d\d)$/.exec(text ?? '') ?? []
  return Date.parse(`${year}-${month}-${day}T${time}`)
}

/** "dd/MM/yyyy" as a date; the current time when unreadable. */
export const ddmmyyyyToDateTime = (text: Text) => localDay(...dayMonthYear(text)) ?? new Date()

/** A clock time "HH:mm" on a given day, where "00:00" is the midnight that ends it; the current time when unreadable. */
export function hhmmToDateTime(text: Text, { dateNowFromNetwork = new Date() } = {}) {
  const [, hour, minute] = /^(\d{1,2}):(\d\d)/.exec(text ?? '')?.map(Number) ?? []
  if (hour === undefined) return new Date()
  const time = new Date(dateNowFromNetwork)
  time.setHours(hour || minute ? hour : 24, minute, 0, 0)
  return time
}

/** "14:30" of a text that names a day and a time; empty without a time. */
export const clockTime = (text: Text) => / (\d\d:\d\d)/.exec(text ?? '')?.[1] ?? ''

/** dd/MM/yyyy */
export const formatDate = (date: Date) => `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${date.getFullYear()}`

/** Now, as services write a moment without a zone: "2026-05-10 14:30:00". */
export function localTime() {
  const now = new Date()
  return new Date(now.getTime() - now.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')
}

/** "segunda-feira" */
export const weekday = (date: Date) => weekdays[date.getDay()]!

/** "10 de maio" */
export const monthDay = (date: Date) => `${date.getDate()} de ${months[date.getMonth()]}`

/** Midnight of the day that lies so many days after today. */
export function dayFromToday(days: number) {
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days)
}

/** How many midnights lie between today and the date; negative for a past one. */
export const daysUntil = (date: Date) =>
  Math.round((new Date(date).setHours(0, 0, 0, 0) - dayFromToday(0).getTime()) / (24 * 60 * 60 * 1000))

/** Whether two dates fall on the same day and month; forecasts don't look at the year. */
export const isSameMonthDay = (one: Date, other: Date) => one.getDate() === other.getDate() && one.getMonth() === other.getMonth()

function dayMonthYear(text: Text) {
  const [, day, month, year] = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/.exec(text ?? '')?.map(Number) ?? []
  return [year, month, day] as const
}

function localDay(year = 0, month = 0, day = 0) {
  const date = new Date(year, month - 1, day)
  return year && date.getMonth() === month - 1 && date.getDate() === day ? date : undefined
}

const twoDigits = (number: number) => String(number).padStart(2, '0')
