import { throwIfAllProductsUnreadable } from '#/checkout/models/DeliveriesResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { read } from '#/core/models/read'
import { mergeLinesByProduct } from './mergeLinesByProduct'

/** Also removes the sold-out products from the service's cart. */
export async function readLinesAndRemoveSoldOut(checkoutId: number, deliveries: unknown[]) {
  const items = deliveries.flatMap(delivery => read(delivery).list('itens', parseLineAndStock))
  throwIfAllProductsUnreadable(deliveries, items)
  const soldOut = items.filter(({ stock }) => stock < 1)
  const available = items.filter(({ stock }) => stock >= 1)
  await Promise.all(
    soldOut.map(({ line }) => CheckoutRepository.removeProductOfCart(checkoutId, line.idProduct).catch(() => undefined)),
  )
  return mergeLinesByProduct(available.map(({ line }) => line))
}

function parseLineAndStock(json: unknown) {
  const { requiredInteger, integer, decimal, text, code } = read(json)
  const line: CartProductModel = {
    idProduct: requiredInteger('idProduct'),
    quantity: integer('quantity', 1),
    idWarranty: integer('idWarranty'),
    ppl: code('hashPpl') || null, // the code of an exclusive price
    title: text('nameSku'),
    category: text('categoryDescript'),
  }
  const defaultStock = 1 // if the service doesn't tell the stock, the product stays in the cart
  return { line, stock: decimal('stock', defaultStock) }
}
