import { hhmmToDateTime, parseServerDateTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'

/** Returns until when express delivery can be ordered today. Null if it is too late, or if the service doesn't say. */
export function getExpressCutOff(shippingData: unknown) {
  const { text } = read(shippingData)
  const serviceTime = parseServerDateTime(text('dataAtual').slice(0, 19)) // "2026-03-02T13:00:00" without the time zone
  const cutOffHour = text('horarioDeCorte') // "14:00"
  if (!serviceTime || !cutOffHour) return null
  const cutOff = hhmmToDateTime(cutOffHour, { dateNowFromNetwork: serviceTime })
  const timeLeft = cutOff.getTime() - serviceTime.getTime()
  if (timeLeft <= 0) return null
  // only the time left is reliable, because the phone's clock and the service's time zone may be wrong
  return new Date(Date.now() + timeLeft)
}
