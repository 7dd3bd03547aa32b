import { parseServerDate } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { ShippingMessage } from '#/core/models/ShippingMessage'

/** Returns when a purchase can be picked up at the store, such as "amanhã", "12 de março" or "3 dias úteis". */
export function formatPickupDay({ estimatedPickupDate, time }: EstablishmentsPickupModel) {
  const day = parseServerDate(estimatedPickupDate)
  if (day) return new ShippingMessage(day, day).deliveryDate
  return `${time} ${time === 1 ? 'dia útil' : 'dias úteis'}` // `formatWorkingDays` would write "0 dia útil"
}
