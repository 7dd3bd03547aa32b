import { scope } from '#/appConfig/scope'
import { push, stack } from '#/routes/stack'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { OrderModel } from '#/user/models/orders/OrderModel'

/** A new cart with the products of the order. Where none can be had, the present cart stays as it is. */
export async function buyAgain({ id, idClient }: OrderModel) {
  const page = stack.top?.id
  const notice = noticeForPresent()
  const hasCart = await scope.checkoutController.remakeOrder(String(id), String(idClient))
  if (!hasCart) notice(true, 'Não foi possível refazer o pedido. Tente novamente.')
  else if (stack.top?.id === page) void push('CartPage')
  else notice(false, 'Os produtos do pedido estão no seu carrinho')
}
