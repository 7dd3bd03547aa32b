import { replace } from '#/routes/stack'
import { CartLines } from './CartLines'
import { goToDelivery } from './goToDelivery'

/** Offers longer warranties between the cart and the delivery. */
export class ExtendedWarrantyController extends CartLines {
  onContinue = async () => {
    if (await this.settled()) goToDelivery(replace)
  }
}
