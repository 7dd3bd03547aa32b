import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { wait } from '#/platform/wait'
import { stack } from '#/routes/stack'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { goToCart, goToOrder } from './openAfterPurchase'

const pollInterval = 10_000

/**
 * Looks for an order until it is clear whether the service has received it. Then opens the order, or the cart if the order wasn't
 * placed. If the app can't find out, also opens the cart, and a notice asks the customer to look for the order. Never sends the
 * order again.
 */
export class ConfirmingOrderController extends ChangeNotifier {
  isChecking = false
  #page = stack.top?.id

  constructor() {
    super()
    void this.#pollOrder()
  }

  checkOrderAndOpenResult = () =>
    this.runWithFlag('isChecking', async () => {
      const { checkoutController: checkout } = scope
      const outcome = await resolvePendingOrder(checkout).catch(() => 'pending') // a failure tells nothing about the order
      // If another page is open above this one, don't open the result now. The next check after the customer's return does that.
      const isPageOnTop = stack.top?.id === this.#page
      if (outcome === 'pending' || !isPageOnTop) return
      // Continue even if `outcome` is undefined: another page has then already found out what became of the order.
      const orderId = checkout.sentOrder?.orderId // only a placed order has a number
      if (orderId) goToOrder(orderId)
      else goToCart()
    })

  async #pollOrder() {
    while (!this.isDisposed) {
      await this.checkOrderAndOpenResult()
      await wait(pollInterval)
    }
  }
}
