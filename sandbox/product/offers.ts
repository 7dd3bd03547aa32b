/*
 * Works out what a product costs for a given quantity and price code. A valid exclusive price
 * comes first, then the discount band for the quantity, then the normal cash price; the other
 * price and the installments follow from that choice.
 */
import { type CatalogueProduct, products } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'

/**
 * Exclusive prices run from this moment, so a restart renews them.
 */
const serverStart = Date.now()
const HOUR = 3_600_000

const productsByPriceCode = new Map(
  products.flatMap(product => (product.exclusivePrice ? [[product.exclusivePrice.code, product]] : [])),
)

export const findByPriceCode = (code: string) => productsByPriceCode.get(code)

/** Returns the price of one unit if the customer buys `quantity` units. `priceCode` is the code of an exclusive price. */
export function getOffer(product: CatalogueProduct, quantity = 1, priceCode?: string) {
  const { exclusivePrice, discountBands, cashPrice, price, isPma } = product
  const ends = new Date(serverStart + (exclusivePrice?.hoursLeft ?? 0) * HOUR)
  const isExclusive = !!exclusivePrice && exclusivePrice.code === priceCode && ends.getTime() > Date.now()
  const band = discountBands.find(({ from, to }) => quantity >= from && quantity <= to)
  const offeredCashPrice = isExclusive ? exclusivePrice.cashPrice : (band?.cashPrice ?? cashPrice)
  // Keeps the ratio between both prices: with price 110 and cash price 100, an offer of 90 gives
  // 99.
  const offeredPrice = isPma ? offeredCashPrice : toCents((price * offeredCashPrice) / cashPrice)
  const installments = offeredCashPrice === cashPrice ? product.installments : buildInstallments(offeredPrice)
  return {
    isExclusive,
    ends,
    cashPrice: offeredCashPrice,
    price: offeredPrice,
    installments,
    longest: installments.findLast(({ interestFree }) => interestFree)!,
  }
}
