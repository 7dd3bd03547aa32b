// All services write and read the clock of the shop, in São Paulo, wherever this server runs.

const BEHIND = 3 * 60 * 60 * 1000

type Moment = Date | number

/** "2026-05-10T14:30:00" */
export const shopClock = (moment: Moment = Date.now()) => new Date(Number(moment) - BEHIND).toISOString().slice(0, 19)

/** "2026-05-10" */
export const isoDay = (moment: Moment) => shopClock(moment).slice(0, 10)

/** "10/05/2026" */
export const dayText = (moment: Moment) => isoDay(moment).split('-').reverse().join('/')

/** "10/05/2026 14:30:00" */
export const momentText = (moment: Moment) => `${dayText(moment)} ${shopClock(moment).slice(11)}`

/** Of "2026-05-10T14:30". */
export const momentOf = (text: string) => new Date(`${text}-03:00`)
