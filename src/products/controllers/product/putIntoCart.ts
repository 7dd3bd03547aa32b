import { scope } from '#/appConfig/scope'
import type { CartProductModel } from '#/core/models/CartProductModel'

interface Product {
  productId: number
  title: string
  categoryName: string
}

interface Choice extends Partial<Pick<CartProductModel, 'idWarranty' | 'ppl'>> {
  /** Most units that the cart may hold. */
  limit?: number
}

/**
 * Adds units of a product to those in the cart, which keep their price code and warranty unless others are chosen now.
 * "limited" when the cart holds fewer than wanted; false when it refused.
 */
export async function putIntoCart(
  product: Product,
  units: number | ((held: number) => number),
  { idWarranty, ppl, limit = Number.POSITIVE_INFINITY }: Choice = {},
) {
  let isLimited = false
  const isAdded = await scope.checkoutController.addProductToCart(lines => {
    const held = lines.find(line => line.idProduct === product.productId)
    const quantity = held?.quantity ?? 0
    const wanted = quantity + (typeof units === 'number' ? units : units(quantity))
    isLimited = !!held && wanted > limit
    return {
      idProduct: product.productId,
      title: product.title,
      category: product.categoryName,
      quantity: isLimited ? limit : wanted,
      idWarranty: idWarranty || held?.idWarranty || 0,
      ppl: ppl || held?.ppl || null,
    }
  })
  return isAdded && (isLimited ? 'limited' : 'added')
}
