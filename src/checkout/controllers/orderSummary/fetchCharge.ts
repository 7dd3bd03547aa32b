import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'

/** Goods of other shops: the billet or the PIX code of their order comes by itself. */
export function isChargedLater({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto, bitMktplacePix } = Data.genericConfig
  return productsMkt > 0 && (payment === 'B' ? bitMktplaceBoleto : bitMktplacePix)
}

/**
 * Puts into the order what it is paid with: the line of its billet, or its PIX code. What can't be had now stays empty
 * and may be asked for again. An order with goods of other shops gets its own later, from elsewhere.
 */
export async function fetchCharge(order: FinishOrderModel) {
  const { payment, orderId, orderInfoClient, isNew } = order
  if (isChargedLater(order)) return
  if (payment === 'B') Object.assign(order, readBillet(await generateBillet(orderInfoClient.idClient, orderId)))
  if (payment !== 'PX') return
  order.isNew = false
  // a call whose answer was lost may have made a charge: one is enough
  const made = isNew ? null : await getPix(orderId)
  if (made === undefined) return
  order.infoPix = withPixCode(made) ?? withPixCode(await createPix(orderInfoClient.idClient, orderId))
}

export const withPixCode = (charge: Record<string, unknown> | null | undefined) =>
  charge && read(charge).text('qrCode') ? charge : null

/** Each bank writes its billets in its own way. */
function readBillet([bank = '', billet]: Awaited<ReturnType<typeof generateBillet>>) {
  const { code, object } = read(billet)
  if (bank === '237') return { bank, digitalLine: code('linhaDigitavel'), billetExpiration: code('dtVencimento') }
  const title = bank === '033' ? object('value', value => read(value).object('titulo', read)) : undefined
  return { bank, digitalLine: title?.code('linDig') ?? '', billetExpiration: title?.code('dtVencto') ?? '' }
}
