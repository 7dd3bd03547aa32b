/*
 * Loads one order's details, and asks for them with the customer code of the order itself, which
 * may be a company's.
 */
import { Loader } from '#/core/Loader'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getMyOrdersDetail } from '#/user/repository/orders'

export class OrderDetailController extends Loader<OrderDetailModel> {
  constructor({ idClient, id }: OrderModel) {
    super(() => getMyOrdersDetail(idClient, String(id)))
  }
}
