import { push, replaceAll } from '#/routes/stack'

// Nothing of a purchase that is over stays below the next page.

export function goToOrder(orderCode: string) {
  void replaceAll('HomePage')
  void push('OrdersPage', { orderCode })
}

export function goToCart() {
  void replaceAll('HomePage')
  void push('CartPage')
}
