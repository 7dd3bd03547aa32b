import { push, replaceAll } from '#/routes/stack'

// Both functions close all pages of the finished purchase. If the customer goes back from the new page, they get to the home.

export function goToOrder(orderCode: string) {
  void replaceAll('HomePage')
  void push('OrdersPage', { orderCode })
}

export function goToCart() {
  void replaceAll('HomePage')
  void push('CartPage')
}
