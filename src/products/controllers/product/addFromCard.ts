import { OurSnackbar } from '#/core/OurSnackbar'
import { askForVoltage, openProduct } from '#/products/controllers/openProduct'
import { ProductDetailController } from './ProductDetailController'

/** One unit straight from a card of a list. True when it is in the cart: then the card says so, of all else the customer knows. */
export async function addFromCard(productId: number) {
  const controller = ProductDetailController.fromSearchScreen(productId)
  try {
    await controller.init()
    if (!controller.product) {
      OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
      return false
    }
    if (controller.selectedVoltage) {
      openProduct(productId)
      askForVoltage()
      return false
    }
    return await controller.addToCart()
  } finally {
    controller.dispose()
  }
}
