import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/orderService'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { describeFailure } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { roundToCents } from '#/core/utils/money'
import { replace, replaceAll, stack } from '#/routes/stack'
import { ignoreTapsBriefly } from '#/routes/strayTaps'
import { loadCustomerRecord } from '#/user/controllers/customerLoaders'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate as showDialogIfTooLateForExpress } from '../expressCutOff'
import { PaymentMessages } from '../finishOrder/PaymentMessages'
import { getInvoiceChangedMessage, goBackToStep } from '../goBackToStep'
import type { PurchaseStep } from '../operations/deliveryChoice'
import { type FinishOrderResult, finishOrder } from '../operations/order'
import { loadTotalsForReview } from '../operations/resume'
import { captureShownOrder, findStepToRedoBeforeOrder, type ShownOrder } from '../operations/shownOrder'
import { addBilletOrPix } from './addBilletOrPix'

/** The order review: shows the order, places it, and opens the page with its result. */
export class OrderSummaryController extends ChangeNotifier {
  /** True while the order is being sent, and while its billet or PIX code is loading. */
  isOrdering = false
  /** True while the order is placed but the bank hasn't answered about the card yet. */
  isWaitingForBank = false
  /** How many numbers of the prize draw the customer gets for this order. */
  luckyNumber = 0
  /** Receives the bank's messages about payments. It opens just before the order is sent. A billet needs none. */
  #paymentChannel: PayloadServiceSocket | undefined
  /** The placed order and the bank's messages about it, until the page with the result opens. */
  #pendingResult: { order: FinishOrderModel; paymentMessages?: PaymentMessages } | undefined
  #orderedCheckoutId: number | null = null
  /** What the page shows. If anything has changed when the customer orders, the order isn't sent. */
  #shownOrder: ShownOrder | undefined
  /** True while the totals load again after the customer has come back from another page, which may have replaced them. */
  isLoading = false

  constructor(
    readonly page: string,
    readonly customerId: number,
  ) {
    super()
  }

  /** Runs when the page opens. Checks whether the pickup store is still available, and the invoice data unchanged. */
  loadDetailsAndCheckPickup = () => {
    const { checkoutController: checkout } = scope
    this.#shownOrder = captureShownOrder(checkout)
    if (Data.genericConfig.habilitaSorteio) void this.#loadLuckyNumber(checkout)
    void this.#reloadInvoiceDataAndShowChange()
    if (checkout.pickupUnavailable) void goBackToStep('delivery') // this page stays open until the customer confirms a dialog
  }

  /** The customer may have changed their invoice data on another phone. */
  async #reloadInvoiceDataAndShowChange() {
    const { failure } = await loadCustomerRecord()
    if (failure) return // there are no new data, or the customer has signed out
    const hasInvoiceChanged = this.#currentInvoiceText !== this.#shownOrder?.invoice
    // While an order is being placed, `finishOrder` checks the invoice data itself.
    if (hasInvoiceChanged && !this.isOrdering) this.#showChangedInvoice()
  }

  get #currentInvoiceText() {
    return captureShownOrder(scope.checkoutController).invoice
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Opens the step that the customer has to do again, and shows why. */
  #returnToStep(step: PurchaseStep) {
    // The customer is already at the review. Only changed invoice data lead to this step, so show these.
    if (step === 'review') this.#showChangedInvoice()
    else if (this.#isOnTop) void goBackToStep(step)
  }

  #showChangedInvoice() {
    this.#markInvoiceAsSeen()
    ignoreTapsBriefly() // a tap right now must not order, because the customer can't have read the new data yet
    if (this.#isOnTop) showError(getInvoiceChangedMessage())
  }

  /** An order is sent only with the invoice data that the customer has seen. From now on, the current data count as seen. */
  #markInvoiceAsSeen() {
    // Update only the invoice. `finishOrder` must still notice any other change that the customer hasn't seen, and send no order.
    if (this.#shownOrder) this.#shownOrder = { ...this.#shownOrder, invoice: this.#currentInvoiceText }
  }

  async #loadLuckyNumber({ paymentTotalValue, appliedDiscountValue }: CheckoutController) {
    // Add the discount back to the total. If the service sends a negative one, count it as 0.
    const totalBeforeDiscounts = roundToCents(paymentTotalValue + Math.max(0, appliedDiscountValue))
    this.luckyNumber = await CheckoutRepository.getLuckyNumber(totalBeforeDiscounts).catch(() => 0)
    this.notifyListeners()
  }

  /** Runs when the customer comes back from another page, which may have loaded the totals of another delivery. */
  reloadTotalsAndCheckOrder = () => {
    this.#markInvoiceAsSeen() // the customer may just have changed it in the invoice form
    return this.runWithFlag('isLoading', async () => {
      const { checkoutController: checkout } = scope
      const { deliveryChoice } = checkout
      // Ignore a failure here, because everything is checked again before the order is sent.
      const totals = await loadTotalsForReview(checkout).catch(() => undefined)
      if (!totals || !deliveryChoice || !this.#shownOrder) return
      const step = findStepToRedoBeforeOrder(checkout, deliveryChoice, this.#shownOrder)
      if (step) this.#returnToStep(step)
    })
  }

  override dispose() {
    // If this page closes while the bank is checking the card, open the result anyway. Without a placed order, this does nothing.
    this.openResultAndResetCheckout()
    super.dispose()
  }

  finishOrder = async () => {
    if (this.#pendingResult) return
    await this.runWithFlag('isOrdering', async () => {
      try {
        await this.#placeOrderAndOpenResult()
      } catch (error) {
        this.#closePaymentChannel()
        // The customer can safely try again, because the next try first checks whether the service has received this order.
        const text = describeFailure(await diagnoseError(error), 'Não foi possível finalizar a compra. Tente novamente')
        showError(text)
      }
    })
  }

  async #placeOrderAndOpenResult() {
    const { checkoutController: checkout, userController } = scope
    const { user } = userController
    if (!user) return
    const isTooLateForExpress = showDialogIfTooLateForExpress()
    if (isTooLateForExpress) return // the dialog leads back to the delivery step

    // Connect before the order is sent, so that the bank's first message isn't missed. A billet needs no messages.
    if (checkout.paymentType !== 'B') this.#openPaymentChannel(user.idClient)
    this.#orderedCheckoutId = checkout.checkoutId
    const result = await finishOrder(checkout, user, this.#shownOrder)
    const { placedOrder, stepToRedo, unplacedOrder, reply } = toNamedResult(result)
    if (placedOrder) return this.#completeOrderAndOpenResult(placedOrder)
    this.#closePaymentChannel()
    if (stepToRedo) this.#returnToStep(stepToRedo)
    else await this.#handleUnsuccessfulOrder(unplacedOrder, reply)
  }

  #openPaymentChannel(customer: number) {
    this.#paymentChannel = new PayloadServiceSocket(customer)
    void this.#paymentChannel.connect() // don't wait for it, because an order can be placed without the bank's messages
  }

  /** If the order is paid by card, waits for the bank's answer before the result opens. */
  async #completeOrderAndOpenResult(order: FinishOrderModel) {
    order.luckyNumber = this.luckyNumber
    await addBilletOrPix(order)
    this.#pendingResult = { order, paymentMessages: this.#startPaymentMessages(order) }
    // With a card, wait for the bank's answer. The page's countdown limits this wait. So don't wait if the page has closed, or if
    // the store has set the countdown to 0 seconds, because it would never end.
    const canWaitForBank = !this.isDisposed && Data.genericConfig.tempoRetornoSocketCartao > 0
    const mustWaitForBank = order.payment === 'C' && canWaitForBank
    if (mustWaitForBank) this.#openResultWhenBankAnswers()
    else this.openResultAndResetCheckout()
  }

  /** Hands the channel over to `PaymentMessages`, which closes the channel together with the result page. */
  #startPaymentMessages({ orderId }: FinishOrderModel) {
    const channel = this.#paymentChannel
    this.#paymentChannel = undefined
    return channel && new PaymentMessages(orderId, channel)
  }

  #openResultWhenBankAnswers() {
    this.isWaitingForBank = true
    this.notifyListeners()
    this.#pendingResult?.paymentMessages?.addListener(this.#openResultIfAnswered)
    this.#openResultIfAnswered() // the bank may have answered already
  }

  /** Shows why the order wasn't placed, or that it is still being confirmed. `reply` is undefined if no answer came. */
  async #handleUnsuccessfulOrder(order: FinishOrderModel, reply?: OrderReply) {
    const isCustomerInactive = reply?.message === 'Cliente está inativo'
    if (isCustomerInactive) return signOutAndShowReason(reply.message)
    const haveProductsChanged = reply?.message === 'Alguns produtos irregulares.'
    if (haveProductsChanged) return this.#showChangedProductsOrError(reply)
    this.#openResultPage(order) // says why the order wasn't placed, or that it is still being confirmed
  }

  #showChangedProductsOrError({ message, value: changedProducts }: OrderReply) {
    const canReplacePage = this.#isOnTop // otherwise the customer has opened another page, which must stay
    if (changedProducts && canReplacePage) {
      void replace('ProductsOrderPage', { changes: ChangedProductsModel.fromJson(changedProducts) })
    } else showError(message)
  }

  /** The bank's first message ends the wait, whatever it says. */
  #openResultIfAnswered = () => {
    if (this.#pendingResult?.paymentMessages?.messagesAboutOrder.length) this.openResultAndResetCheckout()
  }

  /** Opens the result of the placed order, and empties the cart. The page calls this if the bank doesn't answer in time. */
  openResultAndResetCheckout = () => {
    const result = this.#pendingResult
    if (!result) return
    this.#pendingResult = undefined
    this.isWaitingForBank = false
    this.notifyListeners()
    this.#openResultPage(result.order, result.paymentMessages)
    const { checkoutController: checkout } = scope
    // While the bank was checking the card, the customer may have started another cart.
    const isSameCart = checkout.checkoutId === this.#orderedCheckoutId
    if (isSameCart) checkout.reseteAll()
  }

  /** Replaces all pages with the result, even those opened since the order was sent. After a sign-out, does nothing. */
  #openResultPage(order: FinishOrderModel, paymentMessages?: PaymentMessages) {
    const isStillSignedIn = scope.userController.user?.idClient === this.customerId
    if (isStillSignedIn) void replaceAll('FinishOrderPage', { orderId: order.orderId, order, paymentMessages })
    else paymentMessages?.dispose() // the result page would do this when it closes
  }

  #closePaymentChannel() {
    void this.#paymentChannel?.disconnect()
    this.#paymentChannel = undefined
  }
}

function toNamedResult([replyOrStep, order]: FinishOrderResult) {
  if (!order) return { stepToRedo: replyOrStep }
  const isPlaced = order.returnOrder === 'sucesso'
  return isPlaced ? { placedOrder: order } : { unplacedOrder: order, reply: replyOrStep || undefined } // without a reply, it is 0
}

async function signOutAndShowReason(reason: string) {
  const pendingSignOut = scope.userController.signOut()
  void replaceAll('HomePage') // at once, without waiting for the end of the sign-out
  showError(reason)
  await pendingSignOut
}
