import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { getMyOrders } from '#/user/repository/orders'

/**
 * The bank's messages about one order. The channel also brings those about the customer's other orders, even from another phone or
 * for another company. They could make this order wrongly appear as refused or paid.
 */
export class PaymentMessages extends ChangeNotifier {
  /** How many of the channel's messages have been checked. */
  #checkedCount = 0
  #acceptedMessages = new Set<PayloadStatusWebSocketModel>()
  /** The customer's other orders that messages were about. */
  #otherOrderIds = new Set<string>()
  readonly #stopListening: () => void

  constructor(
    readonly orderId: string,
    readonly channel: PayloadServiceSocket,
  ) {
    super()
    this.#stopListening = channel.messages.addListener(this.#classifyNewMessages)
    this.#classifyNewMessages()
  }

  /** Oldest first. Includes messages without an order's number. */
  get messagesAboutOrder() {
    // A message may have been accepted before its number turned out to be that of another order.
    return this.channel.messages.value.filter(
      message => this.#acceptedMessages.has(message) && !this.#otherOrderIds.has(message.orderId),
    )
  }

  override dispose() {
    this.#stopListening()
    void this.channel.disconnect()
    super.dispose()
  }

  #classifyNewMessages = () => {
    const newMessages = this.channel.messages.value.slice(this.#checkedCount)
    this.#checkedCount += newMessages.length
    for (const message of newMessages) void this.#classifyMessage(message)
  }

  /**
   * Accepts a message unless its number is that of another order of the customer. If the customer's orders can't be loaded,
   * ignores messages with another number.
   */
  async #classifyMessage(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    const hasOtherNumber = !!orderId && orderId !== this.orderId
    const isOtherOrder = hasOtherNumber && (isOrderSavedOnPhone(orderId) || (await this.#isOrderOfCustomer(orderId)))
    // The customer's orders couldn't be loaded.
    if (isOtherOrder === undefined) return
    if (isOtherOrder) this.#otherOrderIds.add(orderId)
    else this.#acceptedMessages.add(message)
    this.notifyListeners()
  }

  /** Returns undefined if the customer's orders can't be loaded. */
  async #isOrderOfCustomer(orderId: string) {
    const includesCompanies = true
    const firstPage = 1
    const { value: orders } = await getMyOrders(this.channel.customer, includesCompanies, firstPage, '3-meses', orderId)
    return orders?.some(({ id }) => String(id) === orderId)
  }
}

function isOrderSavedOnPhone(orderId: string) {
  const placedIds = placedOrders.get() ?? []
  const earlierIds = earlierOrders.get()?.orderIds ?? []
  return [...placedIds, ...earlierIds].includes(Number(orderId))
}
