import { scope } from '#/appConfig/scope'
import type { ProductDetailController } from './ProductDetailController'

/** Selects an extended warranty, or 0 for none. In both cases the customer has decided, so the cart doesn't offer one again. */
export function selectWarranty(page: ProductDetailController, warrantyId: number) {
  page.selectedWarrantyId = warrantyId
  scope.checkoutController.warrantyOfferAnswered = true
  page.notifyListeners()
}
