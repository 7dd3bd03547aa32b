import { scope } from '#/appConfig/scope'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { isPaidLater } from '#/checkout/models/Payment'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { stack } from '#/routes/stack'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { showDiscountRemoved } from '../cart/cartNotices'
import { saveSeenPrice } from '../cart/seenPrices'
import { markOrderAsSeen } from '../operations/sentOrder'
import { goToCart } from './openAfterPurchase'
import type { PaymentMessages } from './PaymentMessages'

/** What became of an order: follows its payment for as long as the page is open. */
export class FinishOrderController extends ChangeNotifier {
  isRemaking = false
  #lookupCount = 0
  /** What the order itself says of its PIX, which look asked for that, and how many ends the bank had told by then. */
  #lastLookup?: { look: number; told: number; end: ReturnType<typeof getFinalPixStatus> }

  constructor(
    readonly order: FinishOrderModel,
    readonly paymentMessages?: PaymentMessages,
  ) {
    super()
    paymentMessages?.addListener(() => this.notifyListeners())
    paymentMessages?.channel.openings.addListener(this.refreshPixStatus)
    // not at once: a page that is just being closed gets here too, and nobody reads it
    if (!this.#isPaidLater) setTimeout(this.#markAsSeen, 300)
    if (order.returnOrder !== 'sucesso') return
    const items = order.listProducts.map(({ productId, title, image, value }) => ({
      id: String(productId),
      name: title,
      image,
      price: value,
    }))
    InsiderEvents.buy(order.orderId, items)
  }

  /** The phone may end the app while its owner pays in the bank's: until they leave this page they may need it again. */
  get #isPaidLater() {
    return isPaidLater[this.order.payment]
  }

  #markAsSeen = () => markOrderAsSeen(scope.checkoutController, this.order.orderId)

  override dispose() {
    if (this.#isPaidLater) this.#markAsSeen()
    this.paymentMessages?.dispose()
    super.dispose()
  }

  /** The bank's latest word on the payment; none before the first. A message without payments says nothing: it is no refusal. */
  get status() {
    return this.paymentMessages?.messages.findLast(({ results }) => results.payments.length > 0)
  }

  /**
   * "ATIVO", "APROVADO" or "CANCELADO"; none while nobody has said anything. The order's own word may lag
   * behind the bank's, which may get lost: the order's counts until the bank tells an end that is newer.
   */
  get pixStatus() {
    const told = this.#finalStatusesFromBank
    if (told.at(-1) === 'APROVADO') return 'APROVADO'
    const end = this.#lastLookup?.told === new Set(told).size ? this.#lastLookup.end : undefined
    return end ?? this.status?.results.payments[0]?.status
  }

  get #finalStatusesFromBank() {
    const statuses = this.paymentMessages?.messages.map(({ results }) => results.payments[0]?.status) ?? []
    return statuses.filter(status => status === 'APROVADO' || status === 'CANCELADO')
  }

  /** What the bank told while the phone was asleep or without network may be lost. Of a PIX the order tells the same. */
  refreshPixStatus = async () => {
    const { order } = this
    if (order.payment !== 'PX' || !order.orderId || this.pixStatus === 'APROVADO') return
    const look = ++this.#lookupCount
    const told = new Set(this.#finalStatusesFromBank).size
    const { value } = await getMyOrdersDetail(order.orderInfoClient.idClient, order.orderId)
    if (!value || look < (this.#lastLookup?.look ?? 0)) return
    this.#lastLookup = { look, told, end: getFinalPixStatus(value) }
    this.notifyListeners()
  }

  /** The same products in a new cart, to be paid in another way. */
  remakeOrder = async () => {
    const { orderId, orderInfoClient, listProducts, hasDiscount } = this.order
    const remake = () => scope.checkoutController.remakeOrder(orderId, String(orderInfoClient.idClient))
    const page = stack.top?.id
    const hasCart = await this.runWithFlag('isRemaking', remake)
    if (hasCart) for (const { productId, value } of listProducts) saveSeenPrice(productId, value)
    if (this.isDisposed) return
    if (hasCart && stack.top?.id === page) goToCart()
    else if (hasCart) OurSnackbar.snackBarOf(false, 'Os produtos do pedido estão no seu carrinho')
    else if (hasCart === false) OurSnackbar.snackBarOf(true, 'Não foi possível refazer o pedido. Tente novamente.')
    if (hasCart && hasDiscount) showDiscountRemoved()
  }
}

/** Points that only a paid order gets to. */
const codesAfterPayment = ['PEA', 'NFS', 'ETR', 'I22']

/** The way that the order has come tells whether its PIX was paid, or has run out; nothing while the payment is awaited. */
function getFinalPixStatus({ deliveries }: OrderDetailModel) {
  const reached = deliveries[0]?.tracking.filter(({ isReached }) => isReached) ?? []
  if (reached.at(-1)?.title === 'Pagamento não Aprovado') return 'CANCELADO'
  const isPaid = reached.some(({ title, code }) => title === 'Pagamento aprovado' || codesAfterPayment.includes(code))
  return isPaid ? 'APROVADO' : undefined
}
