import { scope } from '#/appConfig/scope'
import { replace, stack } from '#/routes/stack'
import { CartLines } from './CartLines'

/** The page between the cart and the delivery step that offers extended warranties. */
export class ExtendedWarrantyController extends CartLines {
  onContinue = async () => {
    // Continuing without a warranty is an answer too: the offer doesn't appear again.
    scope.checkoutController.warrantyOfferAnswered = true
    const page = stack.top?.id
    if ((await this.waitUntilSaved()) && stack.top?.id === page) void replace('OrderSelectDeliveryPage')
  }
}
