import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { getMyOrders } from '#/user/repository/orders'

/**
 * What the bank says of one order. The channel tells a customer of all their orders, also of those placed on another phone
 * or for another company: their card must not pass for this one's.
 */
export class OrderNews extends ChangeNotifier {
  /** How many messages of the channel were looked at. */
  #count = 0
  #sorted = new Set<PayloadStatusWebSocketModel>()
  /** Numbers of other orders. */
  #others = new Set<string>()
  readonly #stop: () => void

  constructor(
    readonly orderId: string,
    readonly channel: PayloadServiceSocket,
  ) {
    super()
    this.#stop = channel.messages.addListener(this.#sort)
    this.#sort()
  }

  /** Oldest first. One that names no order counts too. */
  get messages() {
    return this.channel.messages.value.filter(message => this.#sorted.has(message) && !this.#others.has(message.orderId))
  }

  override dispose() {
    this.#stop()
    void this.channel.disconnect()
    super.dispose()
  }

  #sort = () => {
    const latest = this.channel.messages.value.slice(this.#count)
    this.#count += latest.length
    for (const message of latest) void this.#sortOne(message)
  }

  /** A message about this order counts at once. One with another number is left out until it is clear whether that is an order's. */
  async #sortOne(message: PayloadStatusWebSocketModel) {
    const { orderId } = message
    if (orderId && orderId !== this.orderId) {
      const isOrder = isKnown(orderId) || (await this.#isOrder(orderId))
      if (isOrder === undefined) return
      if (isOrder) this.#others.add(orderId)
    }
    this.#sorted.add(message)
    this.notifyListeners()
  }

  async #isOrder(number: string) {
    const { value } = await getMyOrders(this.channel.customer, true, 1, '3-meses', number)
    return value?.some(({ id }) => String(id) === number)
  }
}

const isKnown = (order: string) =>
  [...(placedOrders.get() ?? []), ...(earlierOrders.get()?.orderIds ?? [])].includes(Number(order))
