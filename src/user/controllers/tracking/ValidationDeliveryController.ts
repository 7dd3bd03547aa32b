import { Loader } from '#/core/Loader'
import { replace, stack } from '#/routes/stack'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { getProductsList } from '#/user/repository/orders'

interface Order {
  customer: number
  clientCode: string
  orderCode: string
  orderDate: string
}

/** Loads an order's deliveries, of which the customer chooses one. If there is no choice, replaces the `page` with the help. */
export class ValidationDeliveryController extends Loader<OrderDeliveryModel[]> {
  constructor(page: string, order: Order) {
    super(async () => {
      const answer = await getProductsList(order.orderCode)
      const { value: deliveries } = answer
      const isPageOpen = stack.top?.id === page
      if (isPageOpen && deliveries && deliveries.length <= 1) void replace('NeedHelpPage', toHelpPageParams(order, deliveries[0]))
      return answer
    })
  }
}

export const toHelpPageParams = ({ customer, clientCode, orderCode, orderDate }: Order, delivery?: OrderDeliveryModel) => ({
  customer,
  clientId: clientCode,
  orderId: orderCode,
  orderDate,
  idDelivery: delivery?.id || undefined,
})
