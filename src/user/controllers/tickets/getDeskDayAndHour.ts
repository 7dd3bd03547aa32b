import { formatDate, formatTime, parseServerDateTime } from '#/core/functions/dates'

/** Returns the day and hour of a time from the service desk, or undefined if it can't be read. */
export function getDeskDayAndHour(text: string) {
  const date = parseServerDateTime(text)
  return date && { day: formatDate(date), hour: formatTime(date) }
}
