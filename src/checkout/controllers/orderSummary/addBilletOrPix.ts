import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { keepUnparsed, read } from '#/core/models/read'

/** True if the marketplace issues the order's billet or PIX code, which then arrives some time after the order. */
export function isPaidThroughMarketplace({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto: hasMarketplaceBillet, bitMktplacePix: hasMarketplacePix } = Data.genericConfig
  const hasProductsOfOtherShops = productsMkt > 0
  if (payment === 'B') return hasProductsOfOtherShops && hasMarketplaceBillet
  if (payment === 'PX') return hasProductsOfOtherShops && hasMarketplacePix
  return false
}

/** Adds the billet or the PIX code to the order, so that the customer can pay. If that fails, its fields stay empty. */
export async function addBilletOrPix(order: FinishOrderModel) {
  if (isPaidThroughMarketplace(order)) return // the billet or code comes later, and the result page looks for it
  if (order.payment === 'B') await addBillet(order)
  if (order.payment === 'PX') await loadOrCreatePix(order)
}

export async function addBillet(order: FinishOrderModel) {
  const billet = await generateBillet(order.orderInfoClient.idClient, order.orderId)
  Object.assign(order, readBillet(billet))
}

export async function loadOrCreatePix(order: FinishOrderModel) {
  if (order.isNew) return addNewPix(order)
  const existingCharge = await getPix(order.orderId)
  const hasRequestFailed = existingCharge === undefined
  if (hasRequestFailed) return // there may be a charge, and with a second one the customer could pay twice
  if (hasQrCode(existingCharge)) order.infoPix = existingCharge
  else await addNewPix(order)
}

async function addNewPix(order: FinishOrderModel) {
  order.isNew = false // from now on, the order may have a charge, even if the answer to this request gets lost
  const charge = await createPix(order.orderInfoClient.idClient, order.orderId)
  order.infoPix = hasQrCode(charge) ? charge : null
}

/** The marketplace creates the PIX code some time after the order. So this only looks for it, and never creates another one. */
export async function addMarketplacePix(order: FinishOrderModel) {
  const charge = await getPix(order.orderId)
  order.infoPix = hasQrCode(charge) ? charge : null
}

type PixCharge = Record<string, unknown>
const hasQrCode = (charge: PixCharge | null | undefined): charge is PixCharge => read(charge).text('qrCode') !== ''

function readBillet([bank = '', fields]: Awaited<ReturnType<typeof generateBillet>>) {
  const billet = read(fields)
  // `bank` is the bank's number. Each bank has its own names for the billet's code (`digitalLine`) and its due date.
  if (bank === '237') return { bank, digitalLine: billet.code('linhaDigitavel'), billetExpiration: billet.code('dtVencimento') }
  if (bank === '033') {
    const innerBillet = read(billet.object('value', read)?.object('titulo', keepUnparsed))
    return { bank, digitalLine: innerBillet.code('linDig'), billetExpiration: innerBillet.code('dtVencto') }
  }
  return { bank, digitalLine: '', billetExpiration: '' }
}
