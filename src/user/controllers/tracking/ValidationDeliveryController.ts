import { ChangeNotifier } from '#/core/ChangeNotifier'
import { replace, stack } from '#/routes/stack'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { getProductsList } from '#/user/repository/orders'

interface Order {
  customer: number
  clientCode: string
  orderCode: string
  orderDate: string
}

/** Which of an order's deliveries needs help. */
export class ValidationDeliveryController extends ChangeNotifier {
  deliveries: OrderDeliveryModel[] = []
  isLoading = false
  hasFailed = false

  constructor(
    readonly page: string,
    readonly order: Order,
  ) {
    super()
    void this.getDelivery()
  }

  getDelivery = () =>
    this.during('isLoading', async () => {
      const deliveries = await getProductsList(this.order.orderCode)
      this.hasFailed = !deliveries
      if (!deliveries) return
      if (deliveries.length > 1) this.deliveries = deliveries
      // with nothing to choose the help begins at once
      else if (stack.top?.id === this.page) void replace('NeedHelpPage', helpWith(this.order, deliveries[0]))
    })
}

/** What the help with a delivery is opened with. */
export const helpWith = ({ customer, clientCode, orderCode, orderDate }: Order, delivery?: OrderDeliveryModel) => ({
  customer,
  clientId: clientCode,
  orderId: orderCode,
  orderDate,
  idDelivery: delivery?.id || undefined,
})
