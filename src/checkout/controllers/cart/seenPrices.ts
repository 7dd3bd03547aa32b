import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { seenPrices } from '#/checkout/repository/phoneCart'
import { formatMoney, roundToCents } from '#/core/utils/money'
import { showCartNotice } from './cartNotices'

type Item = ItensProductResumeOrderModel

/** Saves the unit price that the customer saw when adding the product, or in the past order that they buy again. 0 if unknown. */
export const saveSeenPrice = (productId: number, price: number) => seenPrices.set({ ...seenPrices.get(), [productId]: price })

export function showPriceIncreasesAndNewSellers(earlierItems: Item[], items: Item[]) {
  const priceText = describePriceIncreases(findItemsWithHigherPrice(earlierItems, items))
  const sellerText = describeNewSellers(earlierItems, items)
  const texts = [priceText, sellerText].filter(Boolean)
  if (texts.length) showCartNotice(texts.join('. '))
  // Report each increase only once: from now on, new prices are compared with those of the previous load.
  forgetPricesWhenAdded(items)
}

function findItemsWithHigherPrice(earlierItems: Item[], items: Item[]) {
  const pricesWhenAdded = seenPrices.get() ?? {}
  return items.filter(item => {
    // The customer expects the price at which they added the product. If that is unknown, use the price before this load.
    const expectedPrice = pricesWhenAdded[item.productId] || findEarlierPrice(earlierItems, item)
    // Round the prices, because the customer can't see the fractions of a cent that services send.
    return !!expectedPrice && roundToCents(item.value) > roundToCents(expectedPrice)
  })
}

/**
 * Returns the price at the previous load. Undefined if the quantity has gone down since: the product may have lost its quantity
 * discount, which is no price increase.
 */
const findEarlierPrice = (before: Item[], { productId, quantity }: Item) =>
  before.find(old => old.productId === productId && old.quantity <= quantity)?.value

function describePriceIncreases(items: Item[]) {
  if (!items.length) return ''
  // A kit or a favourite list can add dozens of products at once. So if there are more than three, name only two.
  const named = items.length > 3 ? items.slice(0, 2) : items
  const prices = named.map(({ title, value }) => `${title} custa agora ${formatMoney(value)}`)
  const text = `O preço mudou: ${prices.join(', ')}`
  const othersCount = items.length - named.length
  return othersCount ? `${text}. Outros ${othersCount} produtos também custam mais` : text
}

function describeNewSellers(before: Item[], items: Item[]) {
  const hasNewSeller = (item: Item) =>
    before.some(old => old.productId === item.productId && getSellerName(old) !== getSellerName(item))
  const texts = items.filter(hasNewSeller).map(item => `${item.title} agora é vendido por ${getSellerName(item)}`)
  return texts.join(', ')
}

export const getSellerName = ({ marketplace }: Item) => marketplace?.companyName ?? 'Torvale'

/** Forgets at which prices `items` were added. A product that is just being added isn't among them yet, so its price stays. */
function forgetPricesWhenAdded(items: Item[]) {
  const idsToRemove = new Set(items.map(({ productId }) => String(productId)))
  const remainingPrices = Object.entries(seenPrices.get() ?? {}).filter(([productId]) => !idsToRemove.has(productId))
  seenPrices.set(Object.fromEntries(remainingPrices))
}
