import { scope } from '#/appConfig/scope'
import type { ProductDetailController } from './ProductDetailController'

/** Selects an extended warranty. 0 selects none. */
export function selectWarranty(page: ProductDetailController, warrantyId: number) {
  page.selectedWarrantyId = warrantyId
  // the customer has decided, with or without a warranty, so the cart doesn't offer one again
  scope.checkoutController.warrantyOfferAnswered = true
  page.notifyListeners()
}
