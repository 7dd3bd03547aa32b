import { shopNow } from '#/core/functions/shopNow'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { push } from '#/routes/stack'

/** Opens the product's page at its outlet price. If the offer has ended, the page says so. */
export function openOffer({ code, pplCode, end, name, image, cashPrice }: ProductOutletModel) {
  if (!code) return // there is no page to open
  const hasEnded = end <= shopNow()
  // The page shows this card until the product is loaded. If the offer has ended, no card is shown, as its price would be wrong.
  const card = hasEnded ? undefined : ProductCardModel.create({ code, name, image, billetPrice: cashPrice, inStock: true })
  void push('ProductDetailPage', { productId: code, pplCode, outletExpired: hasEnded, card })
}
