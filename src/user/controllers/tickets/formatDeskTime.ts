import { formatDate, formatTime, parseServerTime } from '#/core/functions/dates'

/** Day and hour of a moment of the service desk; none when unreadable. */
export function formatDeskTime(text: string) {
  const moment = parseServerTime(text)
  return moment && { day: formatDate(moment), hour: formatTime(moment) }
}
