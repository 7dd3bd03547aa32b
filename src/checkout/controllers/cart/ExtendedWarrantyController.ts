import { scope } from '#/appConfig/scope'
import { replace, stack } from '#/routes/stack'
import { CartLines } from './CartLines'

/** Offers longer warranties between the cart and the delivery. */
export class ExtendedWarrantyController extends CartLines {
  onContinue = async () => {
    // to go on without one is an answer too
    scope.checkoutController.warrantyOfferAnswered = true
    const page = stack.top?.id
    if ((await this.waitUntilSaved()) && stack.top?.id === page) void replace('OrderSelectDeliveryPage')
  }
}
