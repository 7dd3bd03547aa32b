import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { wait } from '#/platform/wait'
import { confirmPendingOrder } from '../operations/savedCart'
import { goToCart, goToOrder } from './waysOut'

const pause = 10_000

/** An order was sent, and nobody knows yet whether it arrived: looks until it is clear, and never sends it again. */
export class ConfirmingOrderController extends ChangeNotifier {
  isLooking = false

  constructor() {
    super()
    void this.#keepLooking()
  }

  look = () =>
    this.during('isLooking', async () => {
      const { checkoutController: checkout } = scope
      const outcome = await confirmPendingOrder(checkout).catch(() => 'unknown')
      if (this.isDisposed || outcome === 'unknown') return
      // another tab may have found it first
      const orderId = checkout.sentOrder?.orderId
      if (orderId) goToOrder(orderId)
      else goToCart()
    })

  async #keepLooking() {
    while (!this.isDisposed) {
      await this.look()
      await wait(pause)
    }
  }
}
