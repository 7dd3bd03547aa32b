import { scope } from '#/appConfig/scope'
import type { ProductDetailController } from './ProductDetailController'

/** Selects an extended warranty. 0 selects none. */
export function selectWarranty(page: ProductDetailController, warrantyId: number) {
  page.selectedWarrantyId = warrantyId
  // in both cases the customer has decided, so the cart doesn't offer a warranty again
  scope.checkoutController.warrantyOfferAnswered = true
  page.notifyListeners()
}
