import { formatDate, formatTime, parseServerTime } from '#/core/functions/dates'

/** Returns the day and hour of a time from the service desk, or undefined if it can't be read. */
export function formatDeskTime(text: string) {
  const date = parseServerTime(text)
  return date && { day: formatDate(date), hour: formatTime(date) }
}
