import { Loader } from '#/core/Loader'
import { replace, stack } from '#/routes/stack'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { getProductsList as fetchDeliveries } from '#/user/repository/orders'

interface Order {
  customer: number
  clientCode: string
  orderCode: string
  orderDate: string
}

/**
 * Loads an order's deliveries, so that the customer can choose the one that they need help with. If there is only one delivery or
 * none, opens `NeedHelpPage` in place of this page. `page` is this page's id.
 */
export class ValidationDeliveryController extends Loader<OrderDeliveryModel[]> {
  constructor(page: string, order: Order) {
    super(async () => {
      const answer = await fetchDeliveries(order.orderCode)
      const { value: deliveries } = answer
      const isPageOpen = stack.top?.id === page
      const hasNoChoice = !!deliveries && deliveries.length <= 1
      if (isPageOpen && hasNoChoice) void replace('NeedHelpPage', toHelpPageParams(order, deliveries[0]))
      return answer
    })
  }
}

export const toHelpPageParams = ({ customer, clientCode, orderCode, orderDate }: Order, delivery?: OrderDeliveryModel) => ({
  customer,
  clientId: clientCode,
  orderId: orderCode,
  orderDate,
  // the id is empty if the service hasn't sent one
  idDelivery: delivery?.id || undefined,
})
