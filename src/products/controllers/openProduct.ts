import type { MixpanelProduct } from '#/core/models/mixpanelProduct'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push } from '#/routes/stack'

interface OpenProductOptions {
  /** What its page shows until the product is there. */
  card?: ProductCardModel
  /** Product analytics is told of the tap. */
  mixpanelProduct?: MixpanelProduct
}

/** Opens the page of a product. One without a code has none. */
export function openProduct(productId: number, { card, mixpanelProduct }: OpenProductOptions = {}) {
  if (!productId) return
  if (mixpanelProduct) MixpanelManager.track('ProductClick', mixpanelProduct)
  void push('ProductDetailPage', { productId, card })
}

/** In place of an add: the voltage of a product is chosen on its page, which the caller opens. */
export const showVoltageNotice = () => OurSnackbar.snackBarOf(false, 'Escolha a tensão e toque em Comprar')
