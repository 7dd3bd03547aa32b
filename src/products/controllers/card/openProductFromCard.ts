import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { productChaordics as reportTapForRecommendations } from '#/core/repository/Chaordics'
import { openProduct } from '#/products/controllers/openProduct'

export function openProductFromCard(card: ProductCardModel) {
  const { code, idSku, installmentPaymentValue } = card
  if (!code) return // the service has sent none, so the product can't be opened
  void reportTapForRecommendations(code, idSku ?? undefined)
  openProduct(code, { card, tapData: { ...card.mixpanelObject, 'Preço a prazo': installmentPaymentValue } })
}
