import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'

export const sayDiscountIsLost = () => OurSnackbar.snackBarOf(true, 'O desconto foi retirado. Aplique-o de novo no pagamento.')

/** Coupon and points go with a change of the cart: the customer should hear of it before they pay. */
export async function tellLostDiscount<R>(change: () => Promise<R>) {
  const { checkoutController: checkout } = scope
  const hadDiscount = checkout.cart.hasDiscount === true
  try {
    return await change()
  } finally {
    if (hadDiscount && !checkout.cart.hasDiscount) sayDiscountIsLost()
  }
}
