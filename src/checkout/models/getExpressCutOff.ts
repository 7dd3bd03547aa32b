import { hhmmToDateTime, parseServerDateTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'

/**
 * Returns the latest time for an order with express delivery, by this phone's clock. Returns null if it has passed or is unknown.
 *
 * The service sends its current time and the cut-off time, both by the same clock. Only the time between them counts, because the
 * phone's clock and the time zone in the response may be wrong.
 */
export function getExpressCutOff(shippingData: unknown) {
  const { text } = read(shippingData)
  const serviceTime = parseServerDateTime(text('dataAtual').slice(0, 19)) // "2026-03-02T13:00:00", without its time zone
  const cutOffHour = text('horarioDeCorte') // "14:00"
  if (!serviceTime || !cutOffHour) return null
  const cutOff = hhmmToDateTime(cutOffHour, { dateNowFromNetwork: serviceTime })
  const timeLeft = cutOff.getTime() - serviceTime.getTime()
  if (timeLeft <= 0) return null
  return new Date(Date.now() + timeLeft)
}
