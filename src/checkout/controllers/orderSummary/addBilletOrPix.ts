import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { keepUnparsed, read } from '#/core/models/read'

/** The marketplace's billets and PIX codes arrive some time after the order. Two settings say whether it issues them. */
export function isPaidThroughMarketplace({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto: hasMarketplaceBillet, bitMktplacePix: hasMarketplacePix } = Data.genericConfig
  const hasProductsOfOtherShops = productsMkt > 0
  if (payment === 'B') return hasProductsOfOtherShops && hasMarketplaceBillet
  if (payment === 'PX') return hasProductsOfOtherShops && hasMarketplacePix
  return false
}

/** Writes a new billet, or the existing or a new PIX code, into the order. If that fails, the fields stay empty. */
export async function addBilletOrPix(order: FinishOrderModel) {
  if (isPaidThroughMarketplace(order)) return // it isn't ready yet: the result page looks for it
  if (order.payment === 'B') await addNewBillet(order)
  if (order.payment === 'PX') await loadOrCreatePix(order)
}

async function addNewBillet(order: FinishOrderModel) {
  const billet = await generateBillet(order.orderInfoClient.idClient, order.orderId)
  Object.assign(order, readBillet(billet))
}

async function loadOrCreatePix(order: FinishOrderModel) {
  if (order.isNew) return addNewPix(order)
  const existingCharge = await getPix(order.orderId)
  // The request has failed, so there may be a charge. Don't create another one, because the customer could pay twice.
  if (existingCharge === undefined) return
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
    const value = read(billet.object('value', keepUnparsed))
    const title = read(value.object('titulo', keepUnparsed))
    return { bank, digitalLine: title.code('linDig'), billetExpiration: title.code('dtVencto') }
  }
  return { bank, digitalLine: '', billetExpiration: '' }
}
