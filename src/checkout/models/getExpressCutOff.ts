import { hhmmToDateTime, parseServerDateTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'

/**
 * Returns the latest time for an order with express delivery, by this phone's clock. Null if that time has passed or is unknown.
 * The phone's clock and the service's time zone may be wrong, so only the time that is left by the service's clock counts.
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
