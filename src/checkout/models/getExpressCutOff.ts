import { hhmmToDateTime, parseServerTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'

/**
 * Up to when an order still goes out with the express delivery on offer, by this phone's clock; none once that is over.
 * The service writes its own time and the hour by one clock, whatever zone it names: only what lies between them counts.
 */
export function getExpressCutOff(shippingData: unknown) {
  const { text } = read(shippingData)
  const now = parseServerTime(text('dataAtual').slice(0, 19))
  const hour = text('horarioDeCorte')
  if (!now || !hour) return null
  const left = hhmmToDateTime(hour, { dateNowFromNetwork: now }).getTime() - now.getTime()
  return left > 0 ? new Date(Date.now() + left) : null
}
