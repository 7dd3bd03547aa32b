import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { isPaidLater } from '#/checkout/models/Payment'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { showError } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { stack } from '#/routes/stack'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { showDiscountRemoved, showOrderInCart } from '../cart/cartNotices'
import { saveSeenPrice } from '../cart/seenPrices'
import { markOutcomeAsShown } from '../operations/sentOrder'
import { toInsiderProduct } from '../operations/toInsiderProduct'
import { goToCart } from './openAfterPurchase'
import type { PaymentMessages } from './PaymentMessages'

/** Milliseconds from the opening of the result page until its order counts as seen, unless it is paid by billet or PIX. */
const seenDelay = 300

/** The page with the result of an order. While it is open, it keeps the status of the payment up to date. */
export class FinishOrderController extends ChangeNotifier {
  isRemaking = false
  #requestCount = 0
  /** The last answer of the order service about the PIX. `pixStatus` combines it with the bank's messages. */
  #orderAnswer?: OrderAnswer

  constructor(
    readonly order: FinishOrderModel,
    readonly paymentMessages?: PaymentMessages,
  ) {
    super()
    paymentMessages?.addListener(() => this.notifyListeners())
    paymentMessages?.channel.connectionCount.addListener(this.refreshPixStatus)
    if (!this.#isPaidLater) setTimeout(this.markAsSeen, seenDelay)
    const isPlaced = order.returnOrder === 'sucesso'
    if (isPlaced) InsiderEvents.buy(order.orderId, order.listProducts.map(toInsiderProduct))
  }

  get #isPaidLater() {
    return isPaidLater[this.order.payment]
  }

  /** Saves that the customer has seen the result. Otherwise, the next start of the app tells them about the order. */
  markAsSeen = () => markOutcomeAsShown(scope.checkoutController, this.order.orderId)

  override dispose() {
    // Customers pay a billet or a PIX in their bank's app. If the phone closes this app meanwhile, the next start must tell them
    // about the order. So such an order counts as seen only now that they leave this page, unless it has already shown them that
    // the PIX is paid or has expired.
    if (this.#isPaidLater) this.markAsSeen()
    this.paymentMessages?.dispose()
    super.dispose()
  }

  /** The bank's latest message that contains a payment. The others are skipped, because they don't tell the payment's status. */
  get latestPaymentMessage() {
    return this.paymentMessages?.messagesAboutOrder.findLast(({ results }) => results.payments.length > 0)
  }

  /** "ATIVO" (can be paid), "APROVADO" (paid) or "CANCELADO" (expired). Undefined until the bank or the order tells it. */
  get pixStatus() {
    const finalBankStatus = this.#finalBankStatus
    if (finalBankStatus === 'APROVADO') return 'APROVADO'
    const { status: orderStatus, bankStatusBefore } = this.#orderAnswer ?? {}
    // The order's status is outdated if the bank's final status now differs from the one before the request for the order.
    const isOrderUpToDate = finalBankStatus === bankStatusBefore
    const latestBankStatus = this.latestPaymentMessage?.results.payments[0]?.status // may be "ATIVO", which isn't final
    return (isOrderUpToDate && orderStatus) || latestBankStatus
  }

  /** The latest "APROVADO" or "CANCELADO" in the bank's messages. */
  get #finalBankStatus() {
    // Read only the first payment, because a PIX order has no other.
    const statuses = this.paymentMessages?.messagesAboutOrder.map(({ results }) => results.payments[0]?.status)
    return statuses?.findLast(status => status === 'APROVADO' || status === 'CANCELADO')
  }

  /** Loads the order to get the status of its PIX, because the bank's messages may get lost while the phone is asleep. */
  refreshPixStatus = async () => {
    const { order } = this
    const canStatusChange = order.payment === 'PX' && !!order.orderId && this.pixStatus !== 'APROVADO'
    if (!canStatusChange) return
    this.#requestCount++
    // Read both before the request. They later tell whether its answer is outdated.
    const request = { requestNumber: this.#requestCount, bankStatusBefore: this.#finalBankStatus }
    const { value: currentOrder } = await getMyOrdersDetail(order.orderInfoClient.idClient, order.orderId)
    if (currentOrder) this.#saveNewestAnswer({ ...request, status: getFinalPixStatus(currentOrder) })
  }

  #saveNewestAnswer(answer: OrderAnswer) {
    const isOlderThanSaved = !!this.#orderAnswer && answer.requestNumber < this.#orderAnswer.requestNumber
    if (isOlderThanSaved) return
    this.#orderAnswer = answer
    this.notifyListeners()
  }

  /** Puts the products of the order into a new cart, so that the customer can pay for them in another way. */
  remakeOrder = () =>
    this.runWithFlag('isRemaking', async () => {
      const { orderId, orderInfoClient, listProducts } = this.order
      const page = stack.top?.id
      const isRemade = await scope.checkoutController.remakeOrder(orderId, String(orderInfoClient.idClient))
      const isPageOpen = !this.isDisposed // otherwise the customer needs no notice
      if (!isRemade) {
        if (isPageOpen) showError('Não foi possível refazer o pedido. Tente novamente.')
        return
      }
      // Save the prices of this order, so that the cart page can tell the customer which products cost more now.
      for (const { productId, value } of listProducts) saveSeenPrice(productId, value)
      if (isPageOpen) this.#openOrAnnounceNewCart(page)
    })

  #openOrAnnounceNewCart(page: string | undefined) {
    const isPageOnTop = stack.top?.id === page
    if (isPageOnTop) goToCart()
    else showOrderInCart()
    if (this.order.hasDiscount) showDiscountRemoved() // the new cart doesn't have the discount of the order
  }
}

interface OrderAnswer {
  requestNumber: number
  /** The `#finalBankStatus` before the request. While the current one differs from it, `status` is outdated. */
  bankStatusBefore: string | undefined
  status: ReturnType<typeof getFinalPixStatus>
}

/** The titles of the tracking step of an approved payment, in lower case, because the service may write "Pagamento Aprovado". */
const titlesOfApprovedPayment = ['pagamento aprovado', 'pagamento confirmado']
/** Codes of tracking steps that only a paid order reaches. */
const codesAfterPayment = ['PEA', 'NFS', 'ETR', 'I22']

/** Finds out from the tracking steps whether a PIX was paid or has expired. Returns undefined while it can still be paid. */
function getFinalPixStatus({ deliveries }: OrderDetailModel) {
  // The first delivery is enough, because the payment is the same for all of them.
  const reachedSteps = deliveries[0]?.tracking.filter(({ isReached }) => isReached) ?? []
  const titles = reachedSteps.map(({ title }) => title.toLowerCase())
  const isRefused = titles.at(-1) === 'pagamento não aprovado' // a later step means that the order went on
  if (isRefused) return 'CANCELADO'
  // The step of the payment may have another title. The steps that come after it then tell that the order is paid.
  const isApproved = titles.some(title => titlesOfApprovedPayment.includes(title))
  const hasLaterStep = reachedSteps.some(({ code }) => codesAfterPayment.includes(code))
  return isApproved || hasLaterStep ? 'APROVADO' : undefined
}
