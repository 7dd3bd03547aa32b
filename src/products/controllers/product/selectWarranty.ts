import { scope } from '#/appConfig/scope'
import type { ProductDetailController } from './ProductDetailController'

/** 0 is an answer too: the cart doesn't offer longer ones again. */
export function selectWarranty(page: ProductDetailController, warrantyId: number) {
  page.selectedWarrantyId = warrantyId
  scope.checkoutController.warrantyOfferAnswered = true
  page.notifyListeners()
}
