import { Data } from '#/appConfig/Data'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { productChaordics } from '#/core/repository/Chaordics'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push } from '#/routes/stack'

/** Opens the product of a card. One without a code has no page. */
export function openCard(product: ProductCardModel) {
  const { code, idSku } = product
  if (!code) return
  void productChaordics(Data.deviceToken, code, idSku ?? undefined)
  MixpanelManager.track('ProductClick', { ...product.mixpanelObject, 'Preço a prazo': product.installmentPaymentValue })
  void push('ProductDetailPage', { productId: code, card: product })
}
