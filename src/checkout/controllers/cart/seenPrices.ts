import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { seenPrices } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { money } from '#/core/utils/money'

/** Of one unit in cash. */
export const noteSeenPrice = (productId: number, price: number) => seenPrices.set({ ...seenPrices.get(), [productId]: price })

/** An offer may end between the product's page and the cart: nobody pays more without having been told. */
export function tellDearer(items: ItensProductResumeOrderModel[]) {
  const seen = seenPrices.get() ?? {}
  if (!Object.keys(seen).length) return
  seenPrices.set({})
  const dearer = items.filter(({ productId, value }) => value > (seen[productId] ?? value))
  const texts = dearer.map(({ title, value }) => `${title} custa agora ${money(value)}`)
  if (texts.length) OurSnackbar.snackBarOf(true, `O preço mudou: ${texts.join(', ')}`)
}
