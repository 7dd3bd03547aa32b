import { throwIfUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { read, required } from '#/core/models/read'
import { mergeLines } from './mergeLines'

/** Reads the cart's lines from its deliveries. What has sold out meanwhile leaves the server's cart. */
export async function readAvailableLines(checkoutId: number, deliveries: unknown[]) {
  const items = deliveries.flatMap(delivery => read(delivery).list('itens', parseItem))
  throwIfUnreadable(deliveries, items)
  const soldOut = items.filter(item => item.stock < 1)
  await Promise.all(
    soldOut.map(({ line }) => CheckoutRepository.removeProductOfCart(checkoutId, line.idProduct).catch(() => false)),
  )
  return mergeLines(items.filter(item => item.stock >= 1).map(item => item.line))
}

function parseItem(json: unknown) {
  const { integer, decimal, text, code } = read(json)
  const line: CartProductModel = {
    idProduct: required(integer('idProduct', null)),
    quantity: integer('quantity', 1),
    idWarranty: integer('idWarranty'),
    ppl: code('hashPpl') || null,
    title: text('nameSku'),
    category: text('categoryDescript'),
  }
  // a stock that isn't told takes nothing out of the cart
  return { line, stock: decimal('stock', 1) }
}
