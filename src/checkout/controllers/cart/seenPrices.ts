import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { seenPrices } from '#/checkout/repository/phoneCart'
import { formatMoney } from '#/core/utils/money'
import { showCartNotice } from './cartNotices'

type Item = ItensProductResumeOrderModel

/** Saves the cash price of one unit that the customer saw when they added the product. 0 if none was shown. */
export const saveSeenPrice = (productId: number, price: number) => seenPrices.set({ ...seenPrices.get(), [productId]: price })

/** Shows a notice if a product of the cart costs more than the customer has seen, or if another shop sells it now. */
export function showPriceIncreasesAndNewSellers(before: Item[], items: Item[]) {
  const moreExpensive = findPriceIncreases(before, items)
  removeSeenPrices(items)
  const resold = items.filter(item =>
    before.some(old => old.productId === item.productId && getSellerName(old) !== getSellerName(item)),
  )
  const sellers = resold.map(item => `${item.title} agora é vendido por ${getSellerName(item)}`)
  const texts = [...describePriceIncreases(moreExpensive), sellers.join(', ')].filter(Boolean)
  if (texts.length) showCartNotice(texts.join('. '))
}

export const getSellerName = ({ marketplace }: Item) => marketplace?.companyName ?? 'Torvale'

/** Returns the products that cost more than the customer saw when they added them, or than before in the cart. */
function findPriceIncreases(before: Item[], items: Item[]) {
  const seen = seenPrices.get() ?? {}
  return items.filter(({ productId, quantity, value }) => {
    // If the customer now takes fewer units, each may rightly cost more.
    const old = before.find(item => item.productId === productId && item.quantity <= quantity)
    return value > (seen[productId] || old?.value || value)
  })
}

/** Keeps only the prices of products that aren't in the cart yet: they are compared once the product is there. */
function removeSeenPrices(items: Item[]) {
  const seen = new Map(Object.entries(seenPrices.get() ?? {}))
  for (const { productId } of items) seen.delete(String(productId))
  seenPrices.set(Object.fromEntries(seen))
}

/** Names all products, or only the first two if there are more than three: a kit or a list may bring dozens. */
function describePriceIncreases(items: Item[]) {
  if (!items.length) return []
  const named = items.length > 3 ? items.slice(0, 2) : items
  const others = items.length - named.length
  const prices = named.map(({ title, value }) => `${title} custa agora ${formatMoney(value)}`)
  return [`O preço mudou: ${prices.join(', ')}`, others ? `Outros ${others} produtos também custam mais` : '']
}
