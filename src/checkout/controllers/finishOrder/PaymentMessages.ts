import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { getMyOrders } from '#/user/repository/orders'

/**
 * What the bank says of one order. The channel tells a customer of all their orders, also of those placed on another phone
 * or for another company: their card must not pass for this one's.
 */
export class PaymentMessages extends ChangeNotifier {
  /** How many messages of the channel were looked at. */
  #checkedCount = 0
  #acceptedMessages = new Set<PayloadStatusWebSocketModel>()
  /** Numbers of other orders. */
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

  /** Oldest first. One that names no order counts too. */
  get messages() {
    return this.channel.messages.value.filter(
      message => this.#acceptedMessages.has(message) && !this.#otherOrderIds.has(message.orderId),
    )
  }

  override dispose() {
    this.#stopListening()
    void this.channel.disconnect()
    super.dispose()
  }

  #checkNewMessages = () => {
    const latest = this.channel.messages.value.slice(this.#checkedCount)
    this.#checkedCount += latest.length
    for (const message of latest) void this.#checkMessage(message)
  }

  /** A message about this order counts at once. One with another number is left out until it is clear whether that is an order's. */
  async #checkMessage(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    if (orderId && orderId !== this.orderId) {
      const isOrder = isSavedOrder(orderId) || (await this.#isOrderOfCustomer(orderId))
      if (isOrder === undefined) return
      if (isOrder) this.#otherOrderIds.add(orderId)
    }
    this.#acceptedMessages.add(message)
    this.notifyListeners()
  }

  async #isOrderOfCustomer(number: string) {
    const { value } = await getMyOrders(this.channel.customer, true, 1, '3-meses', number)
    return value?.some(({ id }) => String(id) === number)
  }
}

const isSavedOrder = (order: string) =>
  [...(placedOrders.get() ?? []), ...(earlierOrders.get()?.orderIds ?? [])].includes(Number(order))
