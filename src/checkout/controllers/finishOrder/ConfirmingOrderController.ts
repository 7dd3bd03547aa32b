import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { wait } from '#/platform/wait'
import { stack } from '#/routes/stack'
import { confirmPendingOrder } from '../operations/pendingOrder'
import { goToCart, goToOrder } from './waysOut'

const pause = 10_000

/** An order was sent, and nobody knows yet whether it arrived: looks until it is clear, and never sends it again. */
export class ConfirmingOrderController extends ChangeNotifier {
  isLooking = false
  #page = stack.top?.id

  constructor() {
    super()
    void this.#keepLooking()
  }

  look = () =>
    this.during('isLooking', async () => {
      const { checkoutController: checkout } = scope
      const outcome = await confirmPendingOrder(checkout).catch(() => 'unknown')
      // below another page it waits for the customer to come back
      if (outcome === 'unknown' || stack.top?.id !== this.#page) return
      // the cart's page may have found it first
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
