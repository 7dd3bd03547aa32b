import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductFacts } from '#/core/models/productFacts'
import { OurSnackbar } from '#/core/OurSnackbar'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push } from '#/routes/stack'

interface Known {
  /** What its page shows until the product is there. */
  card?: ProductCardModel
  /** Product analytics is told of the tap. */
  facts?: ProductFacts
}

/** Opens the page of a product. One without a code has none. */
export function openProduct(productId: number, { card, facts }: Known = {}) {
  if (!productId) return
  if (facts) MixpanelManager.track('ProductClick', facts)
  void push('ProductDetailPage', { productId, card })
}

/** In place of an add: the voltage of a product is chosen on its page, which the caller opens. */
export const askForVoltage = () => OurSnackbar.snackBarOf(false, 'Escolha a tensão e toque em Comprar')
