/*
 * Splits a service desk time into day and hour for display.
 */
import { formatDate, formatTime, parseServerDateTime } from '#/core/functions/dates'

export function formatDayAndHour(text: string) {
  const date = parseServerDateTime(text)
  return date && { day: formatDate(date), hour: formatTime(date) }
}
