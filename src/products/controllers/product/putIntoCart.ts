import { scope } from '#/appConfig/scope'
import type { CartProductModel } from '#/core/models/CartProductModel'

/** How many units of a product the cart holds. */
export const quantityInCart = (productId: number) =>
  scope.checkoutController.cartProducts.find(line => line.idProduct === productId)?.quantity ?? 0

interface Product {
  productId: number
  title: string
  categoryName: string
}

/** Sets the cart's quantity of a product. True when the cart has it now. */
export function putIntoCart(
  product: Product,
  quantity: number,
  chosen: Partial<Pick<CartProductModel, 'idWarranty' | 'ppl'>> = {},
) {
  const { productId: idProduct, title, categoryName: category } = product
  return scope.checkoutController.addProductToCart({ idProduct, title, category, quantity, idWarranty: 0, ppl: null, ...chosen })
}
