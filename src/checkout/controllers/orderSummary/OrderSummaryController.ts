import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/orderService'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { faultOf } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import { failureOf } from '#/core/repository/http'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { replace, replaceAll, stack } from '#/routes/stack'
import { noteArrival } from '#/routes/strayTaps'
import { getRecord } from '#/user/controllers/ownData'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate } from '../expressHour'
import { OrderNews } from '../finishOrder/OrderNews'
import type { Step } from '../operations/choice'
import { finishOrder } from '../operations/order'
import { loadTotals } from '../operations/resume'
import { changedStep, type ShownOrder, shownOrder } from '../operations/shownOrder'
import { goBackTo } from '../waysBack'
import { fetchCharge } from './fetchCharge'

/** The review: places the order and leads to what became of it. */
export class OrderSummaryController extends ChangeNotifier {
  /** The order is being sent, or its billet or PIX code fetched. */
  isOrdering = false
  /** The order is placed, and the bank's answer about its card is awaited. */
  isAtBank = false
  /** How many numbers of the prize draw the purchase earns. */
  luckyNumber = 0
  /** Tells how the payment stands; open from the moment the order is sent. */
  #channel: PayloadServiceSocket | undefined
  /** What it tells of the placed order. */
  #news: OrderNews | undefined
  /** The order whose card the bank is looking at. */
  #awaited: FinishOrderModel | undefined
  /** The cart that was ordered: the customer may be filling the next one. */
  #orderedCart: number | null = null
  /** What the customer agrees to with the tap that orders. */
  #shown: ShownOrder | undefined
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
    this.#shown = shownOrder(checkout)
    if (Data.genericConfig.habilitaSorteio) void this.#countLuckyNumbers(checkout)
    if (checkout.pickupUnavailable) void goBackTo('delivery')
    // another phone may have changed whom the invoice is made out to
    void getRecord().then(() => {
      if (!this.isOrdering && this.#shown?.invoice !== shownOrder(checkout).invoice) this.#leadBack('review')
    })
  }

  #leadBack(step: Step) {
    if (step === 'review') {
      this.#showInvoice()
      noteArrival()
    }
    if (stack.top?.id === this.page) void goBackTo(step)
  }

  /** The next tap agrees to the invoice as it stands there now. */
  #showInvoice() {
    const { invoice } = shownOrder(scope.checkoutController)
    if (this.#shown) this.#shown = { ...this.#shown, invoice }
  }

  /** On the whole value, discounts included. */
  async #countLuckyNumbers({ paymentTotalValue, appliedDiscountValue }: CheckoutController) {
    const total = paymentTotalValue + Math.max(0, appliedDiscountValue)
    this.luckyNumber = await CheckoutRepository.getLuckyNumber(Math.round(total * 100) / 100).catch(() => 0)
    this.notifyListeners()
  }

  /** The customer is back from another page, which may have asked for another delivery. */
  onReturn = () => {
    this.#showInvoice()
    return this.during('isLoading', async () => {
      const { checkoutController: checkout } = scope
      const { choice } = checkout
      // what can't be had now is asked for again before the order
      const order = await loadTotals(checkout, 'REV').catch(() => undefined)
      const step = choice && this.#shown && order && changedStep(checkout, choice, this.#shown)
      if (step) this.#leadBack(step)
    })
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
        const fault = faultOf(await failureOf(error), 'Não foi possível finalizar a compra. Tente novamente')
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
    this.#orderedCart = checkout.checkoutId
    const [reply, order] = await finishOrder(checkout, user, this.#shown)
    if (order?.returnOrder !== 'sucesso') this.#closeChannel()
    if (!order) return this.#leadBack(reply)
    if (order.returnOrder !== 'sucesso') return this.#tellRefusal(reply, order)

    order.luckyNumber = this.luckyNumber
    await fetchCharge(order)
    this.#awaited = order
    this.#news = this.#channel && new OrderNews(order.orderId, this.#channel)
    this.#channel = undefined
    if (order.payment !== 'C' || this.isDisposed) return this.showResult()
    this.isAtBank = true
    this.notifyListeners()
    this.#news?.addListener(this.#heed)
    this.#heed()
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
    if (this.#news?.messages.length) this.showResult()
  }

  /** The placed order; also when the bank has kept silent for too long. */
  showResult = () => {
    const order = this.#awaited
    if (!order) return
    this.#awaited = undefined
    this.isAtBank = false
    this.notifyListeners()
    this.#show(order, this.#news)
    this.#news = undefined
    if (scope.checkoutController.checkoutId === this.#orderedCart) scope.checkoutController.reseteAll()
  }

  /** Takes the place of everything, wherever the customer is by now; but nobody else sees it. */
  #show(order: FinishOrderModel, news?: OrderNews) {
    if (scope.userController.user?.idClient !== this.customer) return news?.dispose()
    void replaceAll('FinishOrderPage', { orderId: order.orderId, order, news })
  }

  #closeChannel() {
    void this.#channel?.disconnect()
    this.#channel = undefined
  }
}
