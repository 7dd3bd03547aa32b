const threeHours = 3 * 60 * 60 * 1000

/** A moment of the service desk as the store's clock shows it, whatever the phone's zone; none when unreadable. */
export function deskTime(text: string) {
  const moment = /^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(text) ? Date.parse(text) : Number.NaN
  if (Number.isNaN(moment)) return
  const [date = '', clock = ''] = new Date(moment - threeHours).toISOString().split('T')
  return { day: date.split('-').reverse().join('/'), hour: clock.slice(0, 5) }
}
