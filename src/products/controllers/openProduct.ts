import type { MixpanelProduct } from '#/core/models/mixpanelProduct'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { showInfo } from '#/core/OurSnackbar'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push } from '#/routes/stack'

interface OpenProductOptions {
  /** What the page shows until the product is loaded. */
  card?: ProductCardModel
  tapData?: MixpanelProduct
}

export function openProduct(productId: number, { card, tapData }: OpenProductOptions = {}) {
  if (!productId) return
  if (tapData) MixpanelManager.track('ProductClick', tapData)
  void push('ProductDetailPage', { productId, card })
}

/**
 * Tells the customer why a tap on "Adicionar ao carrinho" has opened the product's page instead of adding the product to the
 * cart: they must choose a voltage there.
 */
export const showVoltageNotice = () => showInfo('Escolha a tensão e toque em Comprar')
