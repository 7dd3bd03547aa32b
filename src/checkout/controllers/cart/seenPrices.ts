import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { seenPrices } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { money } from '#/core/utils/money'

type Item = ItensProductResumeOrderModel

/** Of one unit in cash. */
export const noteSeenPrice = (productId: number, price: number) => seenPrices.set({ ...seenPrices.get(), [productId]: price })

/** Nobody pays more than they saw, or buys from another shop, without having been told. */
export function tellChanges(before: Item[], items: Item[]) {
  const dearer = findDearer(items).map(({ title, value }) => `${title} custa agora ${money(value)}`)
  const resold = items.filter(item => before.some(each => each.productId === item.productId && sellerOf(each) !== sellerOf(item)))
  const sellers = resold.map(item => `${item.title} agora é vendido por ${sellerOf(item)}`)
  const texts = [dearer.length && `O preço mudou: ${dearer.join(', ')}`, sellers.join(', ')].filter(Boolean)
  if (texts.length) OurSnackbar.snackBarOf(true, texts.join('. '))
}

export const sellerOf = ({ marketplace }: Item) => marketplace?.companyName ?? 'Torvale'

/** An offer may end between the product's page and the cart. */
function findDearer(items: Item[]) {
  const seen = seenPrices.get() ?? {}
  if (!Object.keys(seen).length) return []
  seenPrices.set({})
  return items.filter(({ productId, value }) => value > (seen[productId] ?? value))
}
