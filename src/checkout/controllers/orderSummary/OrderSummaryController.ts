import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import type { OrderReply } from '#/checkout/repository/orderService'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { NoConnection } from '#/core/repository/http'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { open } from '#/routes/dialogs'
import { popUntil, replace, replaceAll, stack } from '#/routes/stack'
import { backToDelivery, checkCurrentDate } from '../expressCutOff'
import { goToOrder } from '../finishOrder/waysOut'
import { finishOrder, getLucyNumber } from '../operations/order'
import { confirmPendingOrder } from '../operations/savedCart'
import { noteTold } from '../operations/sentOrder'
import type { Step } from '../operations/shownOrder'
import { fetchCharge } from './fetchCharge'
import { isOfAnotherOrder } from './isOfAnotherOrder'

const changes: Record<Step, string> = {
  cart: 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.',
  delivery: 'A entrega mudou. Confira antes de finalizar a compra.',
  payment: 'O pagamento mudou. Escolha de novo como pagar.',
}

/** The review: places the order and leads to what became of it. */
export class OrderSummaryController extends ChangeNotifier {
  /** The order is being sent, or its billet or PIX code fetched. */
  isOrdering = false
  /** Tells how the payment stands; open from the moment the order is sent. */
  #channel: PayloadServiceSocket | undefined
  /** The order whose card the bank is looking at. */
  #awaited: FinishOrderModel | undefined

  constructor(
    readonly page: string,
    readonly customer: number,
  ) {
    super()
  }

  /** What the page has to tell once it stands. */
  start = async () => {
    const { checkoutController: checkout } = scope
    // of an earlier purchase
    checkout.luckyNumber = 0
    if (Data.genericConfig.habilitaSorteio) void getLucyNumber(checkout).catch(() => undefined)
    if (!checkout.pickupUnavailable) return
    if (await open('WithdrawalModal', { quantity: checkout.cartProducts.length })) backToDelivery()
  }

  override dispose() {
    // a notification has led the customer away while the bank was asked
    this.showResult()
    super.dispose()
  }

  finishOrder = async () => {
    if (this.#awaited) return
    await this.during('isOrdering', async () => {
      try {
        await this.#order()
      } catch (error) {
        // whatever was sent is looked up before it is sent again
        this.#closeChannel()
        const fault = error instanceof NoConnection ? error.message : 'Não foi possível finalizar a compra. Tente novamente'
        OurSnackbar.snackBarOf(true, fault)
      }
    })
  }

  async #order() {
    const { checkoutController: checkout, userController } = scope
    const { user } = userController
    if (!user || checkCurrentDate()) return

    // connected meanwhile: nobody waits for it, and the first news must not be missed
    if (checkout.paymentType !== 'B') this.#channel ??= new PayloadServiceSocket(this.#heed, user.idClient)
    void this.#channel?.connect()
    const [reply, order] = await finishOrder(checkout, user)
    if (order?.returnOrder !== 'sucesso') this.#closeChannel()
    if (reply === 'ordered') return this.#showOther()
    if (!order) return this.#goBackTo(reply)
    if (order.returnOrder !== 'sucesso') return this.#tellRefusal(reply, order)

    await fetchCharge(order)
    this.#awaited = order
    if (order.payment !== 'C' || this.isDisposed) return this.showResult()
    checkout.setLoadingCard(true)
    this.#heed()
  }

  /** The cart was ordered in another tab, with another payment than this page shows. */
  async #showOther() {
    const { checkoutController: checkout } = scope
    await confirmPendingOrder(checkout)
    if (stack.top?.id === this.page) goToOrder(checkout.sentOrder?.orderId ?? '')
  }

  /** Something has changed elsewhere since the customer saw it, and nothing was ordered. */
  #goBackTo(step: Step) {
    if (stack.top?.id !== this.page) return
    OurSnackbar.snackBarOf(true, changes[step])
    if (step === 'delivery') backToDelivery()
    else popUntil(step === 'cart' ? 'CartPage' : 'Paymentpage')
  }

  async #tellRefusal(reply: OrderReply | 0, order: FinishOrderModel) {
    const { message, value } = reply || { message: '', value: undefined }
    if (message === 'Cliente está inativo') {
      const isOut = scope.userController.signOut()
      void replaceAll('HomePage')
      OurSnackbar.snackBarOf(true, message)
      return isOut
    }
    if (message === 'Alguns produtos irregulares.') {
      if (value && stack.top?.id === this.page)
        void replace('ProductsOrderPage', { changes: ChangedProductsModel.fromJson(value) })
      else OurSnackbar.snackBarOf(true, message)
    } else {
      this.#show(order)
    }
  }

  /** The first word of the bank ends the wait, whatever it says. */
  #heed = () => {
    const { orderId } = this.#awaited ?? {}
    const messages = this.#channel?.messages.value ?? []
    if (orderId && messages.some(message => !isOfAnotherOrder(message, orderId))) this.showResult()
  }

  /** The placed order; also when the bank has kept silent for too long. */
  showResult = () => {
    const order = this.#awaited
    if (!order) return
    this.#awaited = undefined
    const channel = this.#channel
    this.#channel = undefined
    scope.checkoutController.setLoadingCard(false)
    this.#show(order, channel)
    scope.checkoutController.reseteAll()
  }

  /** Takes the place of everything, wherever the customer is by now; but nobody else sees it. */
  #show(order: FinishOrderModel, channel?: PayloadServiceSocket) {
    if (scope.userController.user?.idClient !== this.customer) return void channel?.disconnect()
    // a page that is being dropped gets here too, with its requests cut off: nobody sees what it shows
    setTimeout(() => noteTold(scope.checkoutController), 300)
    void replaceAll('FinishOrderPage', { orderId: order.orderId, order, channel })
  }

  #closeChannel() {
    void this.#channel?.disconnect()
    this.#channel = undefined
  }
}
