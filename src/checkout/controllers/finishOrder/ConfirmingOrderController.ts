import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { wait } from '#/platform/wait'
import { stack } from '#/routes/stack'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { goToCart, goToOrder } from './openAfterPurchase'

const pollInterval = 10_000

/** An order was sent, and nobody knows yet whether it arrived: looks until it is clear, and never sends it again. */
export class ConfirmingOrderController extends ChangeNotifier {
  isChecking = false
  #page = stack.top?.id

  constructor() {
    super()
    void this.#pollOrder()
  }

  checkOrder = () =>
    this.runWithFlag('isChecking', async () => {
      const { checkoutController: checkout } = scope
      const outcome = await resolvePendingOrder(checkout).catch(() => 'unknown')
      // below another page it waits for the customer to come back
      if (outcome === 'unknown' || stack.top?.id !== this.#page) return
      // the cart's page may have found it first
      const orderId = checkout.sentOrder?.orderId
      if (orderId) goToOrder(orderId)
      else goToCart()
    })

  async #pollOrder() {
    while (!this.isDisposed) {
      await this.checkOrder()
      await wait(pollInterval)
    }
  }
}
