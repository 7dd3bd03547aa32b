import type { MixpanelProduct } from '#/core/models/mixpanelProduct'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { showInfo } from '#/core/OurSnackbar'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push } from '#/routes/stack'

interface OpenProductOptions {
  /** What the page shows until the product is loaded. */
  card?: ProductCardModel
  /** If set, the tap is tracked with these properties. */
  trackAs?: MixpanelProduct
}

export function openProduct(productId: number, { card, trackAs }: OpenProductOptions = {}) {
  if (!productId) return
  if (trackAs) MixpanelManager.track('ProductClick', trackAs)
  void push('ProductDetailPage', { productId, card })
}

/**
 * Tells the customer why a tap on "Adicionar ao carrinho" has opened the product's page instead of adding the product to the
 * cart: they must choose a voltage there.
 */
export const showVoltageNotice = () => showInfo('Escolha a tensão e toque em Comprar')
