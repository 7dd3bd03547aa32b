import { vi } from 'vitest'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { UserModel } from '#/core/models/UserModel'
import { findCustomer } from '#sandbox/client/customers'
import { CheckoutController } from './CheckoutController'

export const drill = 1001
export const grinder = 1003
export const washer = 1010
export const hammer = 1015

export const ana = UserModel.fromJson(findCustomer(1001)!.record)

export const line = (idProduct: number, quantity = 1): CartProductModel => ({
  idProduct,
  quantity,
  idWarranty: 0,
  ppl: null,
  title: '',
  category: '',
})

/** Ana's cart at the payment step. */
export async function atPayment(...products: number[]) {
  const checkout = new CheckoutController()
  for (const product of products) await checkout.addProductToCart(line(product))
  await CheckoutRepository.updateOrder(checkout.checkoutId!, ana.idClient)
  await checkout.getResumeOrder(ana.idClient, null, false, 'opcoes-pagamento', true, false, '01310-100')
  return checkout
}

/** The same cart with its PIX chosen: only the order is missing. */
export async function readyToOrder(...products: number[]) {
  const checkout = await atPayment(...products)
  checkout.paymentType = 'PX'
  checkout.paymentTotalValue = checkout.totalValue
  await checkout.setPayment()
  return checkout
}

/** Lets a false clock run until the work is done, however long that takes. */
export async function inTime<T>(work: Promise<T>) {
  let isDone = false
  const ended = work.finally(() => {
    isDone = true
  })
  ended.catch(() => undefined)
  while (!isDone) {
    await vi.advanceTimersByTimeAsync(500)
    await new Promise(resolve => setImmediate(resolve))
  }
  return ended
}
