import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { getMyOrders } from '#/user/repository/orders'

/**
 * The bank's messages about one order. The bank also sends messages about the customer's other orders, even about those placed on
 * another phone or for another company. These are left out, because they could make this order wrongly appear as refused or paid.
 */
export class PaymentMessages extends ChangeNotifier {
  /** How many of the bank's messages were already checked for whether they are about this order. */
  #checkedCount = 0
  #keptMessages = new Set<PayloadStatusWebSocketModel>()
  /** The numbers of the customer's other orders. Messages about them are ignored, even if they are in `#keptMessages`. */
  #otherOrderIds = new Set<string>()
  readonly #stopListening: () => void

  constructor(
    readonly orderId: string,
    readonly channel: PayloadServiceSocket,
  ) {
    super()
    this.#stopListening = channel.messages.addListener(this.#checkNewMessages)
    this.#checkNewMessages()
  }

  /** Oldest first. Includes messages without an order's number. */
  get messagesAboutOrder() {
    // A message may have been kept before the app knew that its `orderId` is that of another order. So check again.
    return this.channel.messages.value.filter(
      message => this.#keptMessages.has(message) && !this.#otherOrderIds.has(message.orderId),
    )
  }

  override dispose() {
    this.#stopListening()
    void this.channel.disconnect()
    super.dispose()
  }

  #checkNewMessages = () => {
    const newMessages = this.channel.messages.value.slice(this.#checkedCount)
    this.#checkedCount += newMessages.length
    for (const message of newMessages) this.#keepOrIgnore(message)
  }

  #keepOrIgnore(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    const hasOrderNumber = /^\d+$/.test(orderId) // some messages have none, or another code in its place
    const isForThisOrder = !hasOrderNumber || orderId === this.orderId
    if (isForThisOrder) this.#keepMessage(message)
    else if (isEarlierOrder(orderId)) this.#ignoreOrder(orderId)
    else void this.#keepUnlessAboutOtherOrder(message)
  }

  /** Ignores the message if its order is in the customer's order list, for example because it was placed on another phone. */
  async #keepUnlessAboutOtherOrder(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    const bringAll = true // also the orders of the customer's companies
    const firstPage = 1
    const { value: orders, failure } = await getMyOrders(this.channel.customer, bringAll, firstPage, '3-meses', orderId)
    const isUnclear = failure && failure.reason !== 'refused' // the service may refuse to look up a number that isn't an order's
    if (isUnclear) return // the message may be about another order, so don't keep it
    const isOtherOrder = orders?.some(({ id }) => String(id) === orderId)
    if (isOtherOrder) this.#ignoreOrder(orderId)
    else this.#keepMessage(message) // the number isn't an order's, so the message may be about the order of this page
  }

  #keepMessage(message: PayloadStatusWebSocketModel) {
    this.#keptMessages.add(message)
    this.notifyListeners()
  }

  #ignoreOrder(orderId: string) {
    this.#otherOrderIds.add(orderId)
    this.notifyListeners()
  }
}

function isEarlierOrder(orderId: string) {
  const idsPlacedOnPhone = placedOrders.get() ?? []
  const idsBeforeLastPurchase = earlierOrders.get()?.orderIds ?? [] // these may have been placed on other phones
  return [...idsPlacedOnPhone, ...idsBeforeLastPurchase].includes(Number(orderId))
}
