import { Data } from '#/appConfig/Data'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { createPix, generateBillet, getPix } from '#/checkout/repository/charges'
import { read } from '#/core/models/read'

/** The marketplace's billets and PIX codes arrive some time after the order. Two settings say whether it issues them. */
export function isBilletOrPixFromMarketplace({ payment, productsMkt }: FinishOrderModel) {
  const { bitMktplaceBoleto: hasMarketplaceBillet, bitMktplacePix: hasMarketplacePix } = Data.genericConfig
  const hasProductsOfOtherShops = productsMkt > 0
  if (payment === 'B') return hasProductsOfOtherShops && hasMarketplaceBillet
  if (payment === 'PX') return hasProductsOfOtherShops && hasMarketplacePix
  return false
}

/** Writes a new billet, or the existing or a new PIX code, into the order. If that fails, the fields stay empty. */
export async function addBilletOrPix(order: FinishOrderModel) {
  if (isBilletOrPixFromMarketplace(order)) return // it isn't ready yet: the result page looks for it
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
  const existingCharge = isNew ? null : await getPix(orderId) // null if there is no charge, undefined if the request fails
  // There may be a charge already. Don't create another one, because the customer could pay twice.
  if (existingCharge === undefined) return
  const payableCharge = getChargeIfItHasCode(existingCharge)
  order.infoPix = payableCharge ?? getChargeIfItHasCode(await createPix(orderInfoClient.idClient, orderId))
}

export function getChargeIfItHasCode(charge: Record<string, unknown> | null | undefined) {
  const hasCode = !!charge && read(charge).text('qrCode') !== ''
  return hasCode ? charge : null
}

function readBillet([bank = '', billet]: Awaited<ReturnType<typeof generateBillet>>) {
  const { code, object } = read(billet) // each of them reads one field
  // `bank` is the bank's number. Each bank has its own names for the billet's code (`digitalLine`) and its due date.
  if (bank === '237') return { bank, digitalLine: code('linhaDigitavel'), billetExpiration: code('dtVencimento') }
  if (bank === '033') {
    const value = object('value', read)
    const title = value?.object('titulo', read)
    return { bank, digitalLine: title?.code('linDig') ?? '', billetExpiration: title?.code('dtVencto') ?? '' }
  }
  return { bank, digitalLine: '', billetExpiration: '' }
}
