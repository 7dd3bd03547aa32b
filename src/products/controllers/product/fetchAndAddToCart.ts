import { showError } from '#/core/OurSnackbar'
import { openProduct, showVoltageNotice } from '#/products/controllers/openProduct'
import { stack } from '#/routes/stack'
import { addToCart } from './addToCart'
import { fetchProduct } from './fetchProduct'
import { ProductDetailController } from './ProductDetailController'

/** Adds one unit of a product from its card. Returns false if it shows a notice or the product's page instead. */
export async function fetchAndAddToCart(productId: number, seenPrice: number) {
  const pageIdAtTap = stack.top?.id
  const controller = new ProductDetailController({ productId }, { isForCard: true })
  await fetchProduct(controller)
  const { product, selectedVoltage } = controller
  const hasSeveralVoltages = !!selectedVoltage
  if (product && !hasSeveralVoltages) return addToCart(controller, seenPrice)

  // the customer chooses the voltage on the product's page, which must not open if they have gone on to another page
  const isListStillOpen = stack.top?.id === pageIdAtTap
  if (hasSeveralVoltages && isListStillOpen) {
    openProduct(productId)
    showVoltageNotice()
  } else {
    // the product couldn't be loaded, or the customer has left the list
    showError('Falha ao adicionar produto no carrinho')
  }
  return false
}
