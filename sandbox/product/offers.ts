import { type CatalogueProduct, products } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'

const start = Date.now()
const HOUR = 3_600_000

const exclusive = new Map(products.flatMap(product => (product.exclusivePrice ? [[product.exclusivePrice.code, product]] : [])))

export const findByPriceCode = (code: string) => exclusive.get(code)

/** The prices of one unit when so many are bought, with or without the code of an exclusive price. */
export function getOffer(product: CatalogueProduct, quantity = 1, priceCode?: string) {
  const { exclusivePrice, discountBands, cashPrice, price, isPma } = product
  const ends = new Date(start + (exclusivePrice?.hoursLeft ?? 0) * HOUR)
  const isExclusive = !!exclusivePrice && exclusivePrice.code === priceCode && ends.getTime() > Date.now()
  const band = discountBands.find(({ from, to }) => quantity >= from && quantity <= to)
  const cash = isExclusive ? exclusivePrice.cashPrice : (band?.cashPrice ?? cashPrice)
  const inInstallments = isPma ? cash : toCents((price * cash) / cashPrice)
  const installments = cash === cashPrice ? product.installments : buildInstallments(inInstallments)
  return {
    isExclusive,
    ends,
    cashPrice: cash,
    price: inInstallments,
    installments,
    longest: installments.findLast(each => each.interestFree)!,
  }
}
