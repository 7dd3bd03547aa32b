import { scope } from '#/appConfig/scope'
import { push, stack } from '#/routes/stack'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { saveSeenPrice } from '../cart/seenPrices'

/** A new cart with the products of the order. Where none can be had, the present cart stays as it is. */
export async function buyAgain({ id, idClient, deliveries }: OrderDetailModel) {
  const page = stack.top?.id
  const notice = noticeForCurrentCustomer()
  const hasCart = await scope.checkoutController.remakeOrder(String(id), String(idClient))
  if (hasCart) for (const { productCode, price } of deliveries.flatMap(({ items }) => items)) saveSeenPrice(productCode, price)
  if (!hasCart) notice(true, 'Não foi possível refazer o pedido. Tente novamente.')
  else if (stack.top?.id === page) void push('CartPage')
  else notice(false, 'Os produtos do pedido estão no seu carrinho')
}
