import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { productChaordics } from '#/core/repository/Chaordics'
import { openProduct } from '#/products/controllers/openProduct'

export function openProductFromCard(card: ProductCardModel) {
  const { code, idSku, installmentPaymentValue } = card
  // reports the tap to the recommendation service
  if (code) void productChaordics(code, idSku ?? undefined)
  // does nothing if `code` is 0, because the service sent none
  openProduct(code, { card, trackAs: { ...card.mixpanelObject, 'Preço a prazo': installmentPaymentValue } })
}
