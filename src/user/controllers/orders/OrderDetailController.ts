/*
 * Loads the details of one order as soon as the controller is created, and again on each call of
 * `load`.
 */
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getMyOrdersDetail } from '#/user/repository/orders'

/** All about the order that is open in the list. */
export class OrderDetailController extends ChangeNotifier {
  detail?: OrderDetailModel
  isLoading = false
  hasFailed = false

  constructor(readonly order: OrderModel) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const detail = await getMyOrdersDetail(this.order.idClient, String(this.order.id))
      this.hasFailed = !detail
      // A failed reload keeps the details that were loaded before, next to `hasFailed`.
      this.detail = detail ?? this.detail
    })
}
