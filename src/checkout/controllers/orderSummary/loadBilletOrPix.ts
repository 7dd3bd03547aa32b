import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'

/** Returns true if the order contains products of other shops: its billet or PIX code then arrives later. */
export function isBilletOrPixDelayed({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto, bitMktplacePix } = Data.genericConfig
  return productsMkt > 0 && (payment === 'B' ? bitMktplaceBoleto : bitMktplacePix)
}

/**
 * Loads the billet or the PIX code of an order, and writes it into the order. If that fails, the fields stay empty and the caller
 * may try again. Does nothing if the charge arrives later.
 */
export async function loadBilletOrPix(order: FinishOrderModel) {
  const { payment, orderId, orderInfoClient, isNew } = order
  if (isBilletOrPixDelayed(order)) return
  if (payment === 'B') Object.assign(order, readBillet(await generateBillet(orderInfoClient.idClient, orderId)))
  if (payment !== 'PX') return
  order.isNew = false
  // An earlier try may have created a charge although its answer got lost. Without a clear answer, don't create a second one.
  const existing = isNew ? null : await getPix(orderId)
  if (existing === undefined) return
  order.infoPix = toPayableCharge(existing) ?? toPayableCharge(await createPix(orderInfoClient.idClient, orderId))
}

/** Returns null if the charge has no code that the customer could pay with. */
export const toPayableCharge = (charge: Record<string, unknown> | null | undefined) =>
  charge && read(charge).text('qrCode') ? charge : null

/** Each bank has its own names for the fields. If the bank is unknown, the fields stay empty. */
function readBillet([bank = '', billet]: Awaited<ReturnType<typeof generateBillet>>) {
  const { code, object } = read(billet)
  if (bank === '237') return { bank, digitalLine: code('linhaDigitavel'), billetExpiration: code('dtVencimento') }
  const fields = bank === '033' ? object('value', value => read(value).object('titulo', read)) : undefined
  return { bank, digitalLine: fields?.code('linDig') ?? '', billetExpiration: fields?.code('dtVencto') ?? '' }
}
