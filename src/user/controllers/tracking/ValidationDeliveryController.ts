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

/** Which of an order's deliveries needs help. With nothing to choose the help takes the place of the `page` at once. */
export class ValidationDeliveryController extends Loader<OrderDeliveryModel[]> {
  constructor(page: string, order: Order) {
    super(async () => {
      const answer = await getProductsList(order.orderCode)
      const isChoice = !answer.value || answer.value.length > 1
      if (!isChoice && stack.top?.id === page) void replace('NeedHelpPage', toHelpParams(order, answer.value[0]))
      return answer
    })
  }
}

/** What the help with a delivery is opened with. */
export const toHelpParams = ({ customer, clientCode, orderCode, orderDate }: Order, delivery?: OrderDeliveryModel) => ({
  customer,
  clientId: clientCode,
  orderId: orderCode,
  orderDate,
  idDelivery: delivery?.id || undefined,
})
