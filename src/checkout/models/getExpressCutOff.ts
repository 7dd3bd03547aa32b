import { hhmmToDateTime, parseServerDateTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'

/** Returns until when express delivery can be ordered today. Null if it is too late, or if the service doesn't say. */
export function getExpressCutOff(shippingData: unknown) {
  const { text } = read(shippingData)
  const serviceTime = parseServerDateTime(text('dataAtual').slice(0, 19)) // "2026-03-02T13:00:00" without the time zone
  const cutOffHour = text('horarioDeCorte') // "14:00"
  if (!serviceTime || !cutOffHour) return null
  const cutOff = hhmmToDateTime(cutOffHour, { dateNowFromNetwork: serviceTime }) // today at 14:00
  const timeLeft = cutOff.getTime() - serviceTime.getTime()
  if (timeLeft <= 0) return null // too late for today
  // Add the time left to the phone's clock, even if that clock is wrong: the app later compares the cut-off with the same clock.
  return new Date(Date.now() + timeLeft)
}
