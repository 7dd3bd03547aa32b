import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { stack } from '#/routes/stack'
import { noteTold } from '../operations/sentOrder'
import { isOfAnotherOrder } from '../orderSummary/isOfAnotherOrder'
import { goToCart } from './waysOut'

/** What became of an order: follows its payment for as long as the page is open. */
export class FinishOrderController extends ChangeNotifier {
  /** The latest word on the payment; none before the first. */
  status: PayloadStatusWebSocketModel | undefined
  isRemaking = false
  readonly #stop?: () => void

  constructor(
    readonly order: FinishOrderModel,
    readonly channel?: PayloadServiceSocket,
  ) {
    super()
    this.#stop = channel?.messages.addListener(() => this.#readStatus())
    this.#readStatus()
    // a page that is being dropped gets here too, with its requests cut off: nobody sees what it shows
    setTimeout(() => noteTold(scope.checkoutController), 300)
    if (order.returnOrder !== 'sucesso') return
    const items = order.listProducts.map(({ productId, title, image, value }) => ({
      id: String(productId),
      name: title,
      image,
      price: value,
    }))
    InsiderEvents.buy(order.orderId, items)
  }

  override dispose() {
    this.#stop?.()
    void this.channel?.disconnect()
    super.dispose()
  }

  /** The same products in a new cart, to be paid in another way. */
  remakeOrder = async () => {
    const { orderId, orderInfoClient } = this.order
    const remake = () => scope.checkoutController.remakeOrder(orderId, String(orderInfoClient.idClient))
    const page = stack.top?.id
    const hasCart = await this.during('isRemaking', remake)
    if (this.isDisposed) return
    if (hasCart && stack.top?.id === page) goToCart()
    else if (hasCart) OurSnackbar.snackBarOf(false, 'Os produtos do pedido estão no seu carrinho')
    else if (hasCart === false) OurSnackbar.snackBarOf(true, 'Não foi possível refazer o pedido. Tente novamente.')
  }

  /** A message without payments says nothing: it is no refusal. */
  #readStatus() {
    const { orderId } = this.order
    const isOurs = (message: PayloadStatusWebSocketModel) =>
      message.results.payments.length > 0 && !isOfAnotherOrder(message, orderId)
    this.status = this.channel?.messages.value.findLast(isOurs)
    this.notifyListeners()
  }
}
