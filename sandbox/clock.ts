// Most services use São Paulo's time, wherever this server runs.

const UTC_OFFSET = 3 * 60 * 60 * 1000

type Moment = Date | number

/** Example: "2026-05-10T14:30:00" */
export const formatTimestamp = (moment: Moment = Date.now()) => new Date(Number(moment) - UTC_OFFSET).toISOString().slice(0, 19)

/** Example: "2026-05-10" */
export const formatIsoDay = (moment: Moment) => formatTimestamp(moment).slice(0, 10)

/** Example: "10/05/2026" */
export const formatDay = (moment: Moment) => formatIsoDay(moment).split('-').reverse().join('/')

/** Example: "10/05/2026 14:30:00" */
export const formatDayAndTime = (moment: Moment) => `${formatDay(moment)} ${formatTimestamp(moment).slice(11)}`

/** Parses a time such as "2026-05-10T14:30". */
export const parseTimestamp = (text: string) => new Date(`${text}-03:00`)
