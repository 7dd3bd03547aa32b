import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'

/** Returns true if the billet or PIX code arrives some time after the order. The store can set this for other shops' products. */
export function isBilletOrPixDelayed({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto: hasMarketplaceBillet, bitMktplacePix: hasMarketplacePix } = Data.genericConfig
  const hasProductsOfOtherShops = productsMkt > 0
  if (payment === 'B') return hasProductsOfOtherShops && hasMarketplaceBillet
  if (payment === 'PX') return hasProductsOfOtherShops && hasMarketplacePix
  return false
}

/** Writes the billet or the PIX code into the order, and creates it if necessary. If that fails, the fields stay empty. */
export async function addBilletOrPix(order: FinishOrderModel) {
  if (isBilletOrPixDelayed(order)) return
  if (order.payment === 'B') await addNewBillet(order)
  if (order.payment === 'PX') await loadOrCreatePix(order)
}

async function addNewBillet(order: FinishOrderModel) {
  const billet = await generateBillet(order.orderInfoClient.idClient, order.orderId)
  Object.assign(order, readBillet(billet))
}

async function loadOrCreatePix(order: FinishOrderModel) {
  const { orderId, orderInfoClient, isNew } = order
  order.isNew = false // from now on, a charge may exist: this call may create one, even if the answer gets lost
  const existingCharge = isNew ? null : await getPix(orderId) // null if there is no charge
  const hasLookupFailed = existingCharge === undefined
  // There may be a charge already. Don't create another one, because the customer could pay twice.
  if (hasLookupFailed) return
  order.infoPix = getChargeIfItHasCode(existingCharge) ?? getChargeIfItHasCode(await createPix(orderInfoClient.idClient, orderId))
}

/** Returns null if the charge has no code that the customer could pay with. */
export function getChargeIfItHasCode(charge: Record<string, unknown> | null | undefined) {
  const hasCode = !!charge && read(charge).text('qrCode') !== ''
  return hasCode ? charge : null
}

function readBillet([bank = '', billet]: Awaited<ReturnType<typeof generateBillet>>) {
  const { code, object } = read(billet)
  // `bank` is the bank's number. Each bank has its own names for the fields.
  if (bank === '237') return { bank, digitalLine: code('linhaDigitavel'), billetExpiration: code('dtVencimento') }
  if (bank === '033') {
    const value = object('value', read)
    const title = value?.object('titulo', read)
    return { bank, digitalLine: title?.code('linDig') ?? '', billetExpiration: title?.code('dtVencto') ?? '' }
  }
  return { bank, digitalLine: '', billetExpiration: '' }
}
