import { push, replaceAll } from '#/routes/stack'

export function goToOrder(orderCode: string) {
  void replaceAll('HomePage') // closes all pages of the purchase, so that "back" leads from the order to the home
  void push('OrdersPage', { orderCode })
}

export function goToCart() {
  void replaceAll('HomePage') // closes all pages of the purchase, so that "back" leads from the cart to the home
  void push('CartPage')
}
