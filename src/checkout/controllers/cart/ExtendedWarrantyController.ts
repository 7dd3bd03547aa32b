import { scope } from '#/appConfig/scope'
import { replace, stack } from '#/routes/stack'
import { CartLines } from './CartLines'

/** Offers extended warranties on a page between the cart and the delivery step. */
export class ExtendedWarrantyController extends CartLines {
  /** Opens the delivery step as soon as the chosen warranties are saved. */
  onContinue = async () => {
    // Don't show the offer again, even if the customer has chosen no warranty.
    scope.checkoutController.warrantyOfferAnswered = true
    const page = stack.top?.id
    const areChangesSaved = await this.waitUntilSaved()
    const isPageOnTop = stack.top?.id === page
    if (areChangesSaved && isPageOnTop) void replace('OrderSelectDeliveryPage')
  }
}
