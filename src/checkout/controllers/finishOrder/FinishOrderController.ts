import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { isPaidLater } from '#/checkout/models/Payment'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { showError, showInfo } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { stack } from '#/routes/stack'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { showDiscountRemoved } from '../cart/cartNotices'
import { saveSeenPrice } from '../cart/seenPrices'
import { markCustomerAsTold } from '../operations/sentOrder'
import { toInsiderProduct } from '../operations/toInsiderProduct'
import { goToCart } from './openAfterPurchase'
import type { PaymentMessages } from './PaymentMessages'

/**
 * Milliseconds until an order counts as seen. While the phone is closing the app, this page may still open, but nobody sees it.
 * The app then ends within this delay, so the order doesn't count as seen.
 */
const seenDelay = 300

/** The page with the result of an order. While it is open, it keeps the status of the payment up to date. */
export class FinishOrderController extends ChangeNotifier {
  isRemaking = false
  #requestCount = 0
  /** The last PIX status from the order service. `pixStatus` combines it with the bank's messages. */
  #orderStatus?: {
    requestNumber: number
    /** The `#bankStatusCount` before the request. If the bank has sent a final status since, `status` is outdated. */
    bankStatusCount: number
    status: ReturnType<typeof getFinalPixStatus>
  }

  constructor(
    readonly order: FinishOrderModel,
    readonly paymentMessages?: PaymentMessages,
  ) {
    super()
    paymentMessages?.addListener(() => this.notifyListeners())
    paymentMessages?.channel.connectionCount.addListener(this.refreshPixStatus)
    if (!this.#isPaidLater) setTimeout(this.#markAsSeen, seenDelay)
    const isPlaced = order.returnOrder === 'sucesso'
    if (isPlaced) InsiderEvents.buy(order.orderId, order.listProducts.map(toInsiderProduct))
  }

  /** True for a billet and a PIX. */
  get #isPaidLater() {
    return isPaidLater[this.order.payment]
  }

  /** Without this, the app tells the customer about the order when it starts the next time. */
  #markAsSeen = () => markCustomerAsTold(scope.checkoutController, this.order.orderId)

  override dispose() {
    // Customers pay a billet or a PIX in their bank's app, and the phone may close this app before they return. So such an order
    // counts as seen only when this page closes: until then, the next start of the app tells them about it.
    if (this.#isPaidLater) this.#markAsSeen()
    this.paymentMessages?.dispose()
    super.dispose()
  }

  /** The bank's latest message that contains a payment. The others are skipped, because they don't tell the payment's status. */
  get latestPaymentMessage() {
    return this.paymentMessages?.messagesAboutOrder.findLast(({ results }) => results.payments.length > 0)
  }

  /** "ATIVO", "APROVADO" or "CANCELADO". Undefined until the bank or the order tells the status. */
  get pixStatus() {
    if (this.#finalStatusesFromBank.at(-1) === 'APROVADO') return 'APROVADO'
    // The order's status lags behind the bank's. Ignore it if the bank has sent a new final status since it was requested.
    const { bankStatusCount, status: orderStatus } = this.#orderStatus ?? {}
    const isOrderStatusCurrent = bankStatusCount === this.#bankStatusCount
    if (orderStatus && isOrderStatusCurrent) return orderStatus
    // Otherwise the bank's latest message counts, even if its status isn't final.
    return this.latestPaymentMessage?.results.payments[0]?.status
  }

  get #finalStatusesFromBank() {
    const statuses = this.paymentMessages?.messagesAboutOrder.map(({ results }) => results.payments[0]?.status) ?? []
    return statuses.filter(status => status === 'APROVADO' || status === 'CANCELADO')
  }

  /** Counts each final status once, because the bank repeats its messages. */
  get #bankStatusCount() {
    return new Set(this.#finalStatusesFromBank).size
  }

  /** Loads the order to get the status of its PIX, because the bank's messages may get lost while the phone is asleep. */
  refreshPixStatus = async () => {
    const { order } = this
    const canStatusChange = order.payment === 'PX' && !!order.orderId && this.pixStatus !== 'APROVADO'
    if (!canStatusChange) return
    this.#requestCount++
    const requestNumber = this.#requestCount
    // If the bank sends a new final status during the request, this count no longer matches, and `pixStatus` ignores what the
    // request returns.
    const bankStatusCount = this.#bankStatusCount
    const { value: currentOrder } = await getMyOrdersDetail(order.orderInfoClient.idClient, order.orderId)
    // Ignore this answer only if a newer request was answered, and not if a newer one has failed.
    const wasNewerRequestAnswered = !!this.#orderStatus && this.#orderStatus.requestNumber > requestNumber
    if (!currentOrder || wasNewerRequestAnswered) return
    this.#orderStatus = { requestNumber, bankStatusCount, status: getFinalPixStatus(currentOrder) }
    this.notifyListeners()
  }

  /** Puts the products of the order into a new cart, so that the customer can pay for them in another way. */
  remakeOrder = () =>
    this.runWithFlag('isRemaking', async () => {
      const { orderId, orderInfoClient, listProducts, hasDiscount } = this.order
      const page = stack.top?.id
      const isRemade = await scope.checkoutController.remakeOrder(orderId, String(orderInfoClient.idClient))
      if (!isRemade) {
        if (!this.isDisposed) showError('Não foi possível refazer o pedido. Tente novamente.')
        return
      }
      // Save the prices of this order, so that the cart page can tell the customer which products cost more now.
      for (const { productId, value } of listProducts) saveSeenPrice(productId, value)
      if (this.isDisposed) return // the customer has closed the page, and needs no notice about the new cart
      const isPageOnTop = stack.top?.id === page
      if (isPageOnTop) goToCart()
      else showInfo('Os produtos do pedido estão no seu carrinho')
      if (hasDiscount) showDiscountRemoved() // the new cart doesn't have the discount of the order
    })
}

/** Codes of tracking steps that only a paid order reaches. */
const codesAfterPayment = ['PEA', 'NFS', 'ETR', 'I22']

/** Finds out from the tracking steps whether a PIX was paid or has expired. Returns undefined while it can still be paid. */
function getFinalPixStatus({ deliveries }: OrderDetailModel) {
  // The first delivery is enough, because the payment is the same for all of them.
  const reachedSteps = deliveries[0]?.tracking.filter(({ isReached }) => isReached) ?? []
  if (reachedSteps.at(-1)?.title === 'Pagamento não Aprovado') return 'CANCELADO'
  // After the payment, an order reaches further steps. So look at all of them.
  const isPaid = reachedSteps.some(({ title, code }) => title === 'Pagamento aprovado' || codesAfterPayment.includes(code))
  return isPaid ? 'APROVADO' : undefined
}
