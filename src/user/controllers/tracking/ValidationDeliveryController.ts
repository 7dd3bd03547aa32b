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

/**
 * Loads the deliveries of an order, so that the customer can choose the one they need help with. If there is only one or none,
 * replaces the `page` with the help.
 */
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

/** Returns the parameters of `NeedHelpPage`. */
export const toHelpPageParams = ({ customer, clientCode, orderCode, orderDate }: Order, delivery?: OrderDeliveryModel) => ({
  customer,
  clientId: clientCode,
  orderId: orderCode,
  orderDate,
  idDelivery: delivery?.id || undefined,
})
