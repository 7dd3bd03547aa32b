import { push, replaceAll } from '#/routes/stack'

// Both functions close all pages of the finished purchase, so that the customer can't go back to them.

export function goToOrder(orderCode: string) {
  void replaceAll('HomePage')
  void push('OrdersPage', { orderCode })
}

export function goToCart() {
  void replaceAll('HomePage')
  void push('CartPage')
}
