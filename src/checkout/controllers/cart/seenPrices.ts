import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { seenPrices } from '#/checkout/repository/phoneCart'
import { formatMoney } from '#/core/utils/money'
import { showCartNotice } from './cartNotices'

type Item = ItensProductResumeOrderModel

/** Of one unit in cash, as it stood where the customer took the product; 0 where none was shown. */
export const saveSeenPrice = (productId: number, price: number) => seenPrices.set({ ...seenPrices.get(), [productId]: price })

/** Nobody pays more than they saw, or buys from another shop, without having been told. */
export function showPriceAndSellerChanges(before: Item[], items: Item[]) {
  const dearer = takePriceIncreases(before, items)
  // a kit or a list may bring dozens
  const named = dearer.length > 3 ? dearer.slice(0, 2) : dearer
  const prices = named.map(({ title, value }) => `${title} custa agora ${formatMoney(value)}`)
  const others = dearer.length - named.length
  const resold = items.filter(item =>
    before.some(each => each.productId === item.productId && getSellerName(each) !== getSellerName(item)),
  )
  const sellers = resold.map(item => `${item.title} agora é vendido por ${getSellerName(item)}`)
  const texts = [
    prices.length && `O preço mudou: ${prices.join(', ')}`,
    others && `Outros ${others} produtos também custam mais`,
    sellers.join(', '),
  ].filter(Boolean)
  if (texts.length) showCartNotice(texts.join('. '))
}

export const getSellerName = ({ marketplace }: Item) => marketplace?.companyName ?? 'Torvale'

/** What costs more than where the customer took it, or than in the cart before. */
function takePriceIncreases(before: Item[], items: Item[]) {
  const seen = new Map(Object.entries(seenPrices.get() ?? {}))
  const dearer = items.filter(({ productId, quantity, value }) => {
    // fewer units may cost more each: that is no news
    const held = before.find(each => each.productId === productId && each.quantity <= quantity)
    return value > (seen.get(String(productId)) || held?.value || value)
  })
  // the price of a product that is still on its way into the cart is kept until it is there
  for (const { productId } of items) seen.delete(String(productId))
  seenPrices.set(Object.fromEntries(seen))
  return dearer
}
