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
  #acceptedMessages = new Set<PayloadStatusWebSocketModel>()
  /** The numbers of the customer's other orders. Messages about them don't count, even if they were accepted before. */
  #otherOrderIds = new Set<string>()
  readonly #stopListening: () => void

  constructor(
    readonly orderId: string,
    readonly channel: PayloadServiceSocket,
  ) {
    super()
    this.#stopListening = channel.messages.addListener(this.#filterNewMessages)
    this.#filterNewMessages()
  }

  /** Oldest first. Includes messages without an order's number. */
  get messagesAboutOrder() {
    // The app may have accepted a message before it knew that the message's number belongs to another order. So check again.
    return this.channel.messages.value.filter(
      message => this.#acceptedMessages.has(message) && !this.#otherOrderIds.has(message.orderId),
    )
  }

  override dispose() {
    this.#stopListening()
    void this.channel.disconnect()
    super.dispose()
  }

  #filterNewMessages = () => {
    const newMessages = this.channel.messages.value.slice(this.#checkedCount)
    this.#checkedCount += newMessages.length
    for (const message of newMessages) this.#acceptOrIgnore(message)
  }

  #acceptOrIgnore(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    const isForThisOrder = !orderId || orderId === this.orderId // some messages name no order
    if (isForThisOrder) this.#acceptMessage(message)
    else if (isOrderSavedOnPhone(orderId)) this.#ignoreOrder(orderId)
    else void this.#searchOrderListAndDecide(message)
  }

  /** The message's number may belong to an order from another phone, or to no order at all. */
  async #searchOrderListAndDecide(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    const bringAll = true // also the orders of the customer's companies
    const firstPage = 1
    const { value: orders } = await getMyOrders(this.channel.customer, bringAll, firstPage, '3-meses', orderId)
    if (!orders) return // without the list, the message may be about another order, so don't accept it
    const isOtherOrder = orders.some(({ id }) => String(id) === orderId)
    if (isOtherOrder) this.#ignoreOrder(orderId)
    else this.#acceptMessage(message) // the number isn't an order's, so the message may be about the order of this page
  }

  #acceptMessage(message: PayloadStatusWebSocketModel) {
    this.#acceptedMessages.add(message)
    this.notifyListeners()
  }

  #ignoreOrder(orderId: string) {
    this.#otherOrderIds.add(orderId)
    this.notifyListeners()
  }
}

function isOrderSavedOnPhone(orderId: string) {
  const idsPlacedOnPhone = placedOrders.get() ?? []
  const idsBeforeLastPurchase = earlierOrders.get()?.orderIds ?? [] // these may have been placed on other phones
  return [...idsPlacedOnPhone, ...idsBeforeLastPurchase].includes(Number(orderId))
}
