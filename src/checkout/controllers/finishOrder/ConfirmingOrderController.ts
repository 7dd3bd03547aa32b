import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { goToCart, goToOrder } from './waysOut'

/** An order was sent, and nobody knows yet whether it arrived: looks for it, and never sends it again. */
export class ConfirmingOrderController extends ChangeNotifier {
  isLooking = false

  constructor() {
    super()
    void this.look()
  }

  look = () =>
    this.during('isLooking', async () => {
      const { checkoutController: checkout } = scope
      const outcome = await checkout.confirmPendingOrder().catch(() => 'unknown')
      if (this.isDisposed || outcome === 'unknown') return
      // another tab may have found it first
      const orderId = checkout.sentOrder?.orderId
      if (orderId) goToOrder(orderId)
      else goToCart()
    })
}
