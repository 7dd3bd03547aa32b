import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/orderService'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { describeFailure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { toFailure } from '#/core/repository/http'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { replace, replaceAll, stack } from '#/routes/stack'
import { ignoreTapsBriefly } from '#/routes/strayTaps'
import { loadCustomerRecord } from '#/user/controllers/customerLoaders'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate } from '../expressCutOff'
import { PaymentMessages } from '../finishOrder/PaymentMessages'
import { goBackToStep } from '../goBackToStep'
import type { PurchaseStep } from '../operations/deliveryChoice'
import { finishOrder } from '../operations/order'
import { loadTotals } from '../operations/resume'
import { captureShownOrder, findStepToRedoBeforeOrder, type ShownOrder } from '../operations/shownOrder'
import { fetchCharge } from './fetchCharge'

/** The review: places the order and leads to what became of it. */
export class OrderSummaryController extends ChangeNotifier {
  /** The order is being sent, or its billet or PIX code fetched. */
  isOrdering = false
  /** The order is placed, and the bank's answer about its card is awaited. */
  isWaitingForBank = false
  /** How many numbers of the prize draw the purchase earns. */
  luckyNumber = 0
  /** Tells how the payment stands; open from the moment the order is sent. */
  #channel: PayloadServiceSocket | undefined
  /** What it tells of the placed order. */
  #paymentMessages: PaymentMessages | undefined
  /** The order whose card the bank is looking at. */
  #placedOrder: FinishOrderModel | undefined
  /** The cart that was ordered: the customer may be filling the next one. */
  #orderedCartId: number | null = null
  /** What the customer agrees to with the tap that orders. */
  #shownOrder: ShownOrder | undefined
  /** The totals may be those of another delivery. */
  isLoading = false

  constructor(
    readonly page: string,
    readonly customer: number,
  ) {
    super()
  }

  /** What the page has to tell once it stands. */
  start = () => {
    const { checkoutController: checkout } = scope
    this.#shownOrder = captureShownOrder(checkout)
    if (Data.genericConfig.habilitaSorteio) void this.#loadLuckyNumber(checkout)
    if (checkout.pickupUnavailable) void goBackToStep('delivery')
    // another phone may have changed whom the invoice is made out to
    void loadCustomerRecord().then(() => {
      if (!this.isOrdering && this.#shownOrder?.invoice !== captureShownOrder(checkout).invoice) this.#goBackToStep('review')
    })
  }

  #goBackToStep(step: PurchaseStep) {
    if (step === 'review') {
      this.#updateShownInvoice()
      ignoreTapsBriefly()
    }
    if (stack.top?.id === this.page) void goBackToStep(step)
  }

  /** The next tap agrees to the invoice as it stands there now. */
  #updateShownInvoice() {
    const { invoice } = captureShownOrder(scope.checkoutController)
    if (this.#shownOrder) this.#shownOrder = { ...this.#shownOrder, invoice }
  }

  /** On the whole value, discounts included. */
  async #loadLuckyNumber({ paymentTotalValue, appliedDiscountValue }: CheckoutController) {
    const total = paymentTotalValue + Math.max(0, appliedDiscountValue)
    this.luckyNumber = await CheckoutRepository.getLuckyNumber(Math.round(total * 100) / 100).catch(() => 0)
    this.notifyListeners()
  }

  /** The customer is back from another page, which may have asked for another delivery. */
  onReturn = () => {
    this.#updateShownInvoice()
    return this.runWithFlag('isLoading', async () => {
      const { checkoutController: checkout } = scope
      const { deliveryChoice } = checkout
      // what can't be had now is asked for again before the order
      const order = await loadTotals(checkout, 'REV').catch(() => undefined)
      const step =
        deliveryChoice && this.#shownOrder && order && findStepToRedoBeforeOrder(checkout, deliveryChoice, this.#shownOrder)
      if (step) this.#goBackToStep(step)
    })
  }

  override dispose() {
    // a notification has led the customer away while the bank was asked
    this.showResult()
    super.dispose()
  }

  finishOrder = async () => {
    if (this.#placedOrder) return
    await this.runWithFlag('isOrdering', async () => {
      try {
        await this.#order()
      } catch (error) {
        // whatever was sent is looked up before it is sent again
        this.#closeChannel()
        const fault = describeFailure(await toFailure(error), 'Não foi possível finalizar a compra. Tente novamente')
        OurSnackbar.snackBarOf(true, fault)
      }
    })
  }

  async #order() {
    const { checkoutController: checkout, userController } = scope
    const { user } = userController
    if (!user || checkCurrentDate()) return

    // connected meanwhile: nobody waits for it, and the first news must not be missed
    if (checkout.paymentType !== 'B') this.#channel ??= new PayloadServiceSocket(user.idClient)
    void this.#channel?.connect()
    this.#orderedCartId = checkout.checkoutId
    const [reply, order] = await finishOrder(checkout, user, this.#shownOrder)
    if (order?.returnOrder !== 'sucesso') this.#closeChannel()
    if (!order) return this.#goBackToStep(reply)
    if (order.returnOrder !== 'sucesso') return this.#showRefusal(reply, order)

    order.luckyNumber = this.luckyNumber
    await fetchCharge(order)
    this.#placedOrder = order
    this.#paymentMessages = this.#channel && new PaymentMessages(order.orderId, this.#channel)
    this.#channel = undefined
    if (order.payment !== 'C' || this.isDisposed) return this.showResult()
    this.isWaitingForBank = true
    this.notifyListeners()
    this.#paymentMessages?.addListener(this.#showResultOnceAnswered)
    this.#showResultOnceAnswered()
  }

  async #showRefusal(reply: OrderReply | 0, order: FinishOrderModel) {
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
      this.#openResultPage(order)
    }
  }

  /** The first word of the bank ends the wait, whatever it says. */
  #showResultOnceAnswered = () => {
    if (this.#paymentMessages?.messages.length) this.showResult()
  }

  /** The placed order; also when the bank has kept silent for too long. */
  showResult = () => {
    const order = this.#placedOrder
    if (!order) return
    this.#placedOrder = undefined
    this.isWaitingForBank = false
    this.notifyListeners()
    this.#openResultPage(order, this.#paymentMessages)
    this.#paymentMessages = undefined
    if (scope.checkoutController.checkoutId === this.#orderedCartId) scope.checkoutController.reseteAll()
  }

  /** Takes the place of everything, wherever the customer is by now; but nobody else sees it. */
  #openResultPage(order: FinishOrderModel, news?: PaymentMessages) {
    if (scope.userController.user?.idClient !== this.customer) return news?.dispose()
    void replaceAll('FinishOrderPage', { orderId: order.orderId, order, paymentMessages: news })
  }

  #closeChannel() {
    void this.#channel?.disconnect()
    this.#channel = undefined
  }
}
