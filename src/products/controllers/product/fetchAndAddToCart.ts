import { showError } from '#/core/OurSnackbar'
import { openProduct, showVoltageNotice } from '#/products/controllers/openProduct'
import { stack } from '#/routes/stack'
import { addToCart } from './addToCart'
import { fetchProduct } from './fetchProduct'
import { ProductDetailController } from './ProductDetailController'

/** Adds one unit of a product from its card. Returns false if it shows a notice or the product's page instead. */
export async function fetchAndAddToCart(productId: number, seenPrice: number) {
  const openPageId = stack.top?.id
  const controller = new ProductDetailController({ productId }, { isForCard: true })
  await fetchProduct(controller)
  const mustChooseVoltage = !!controller.selectedVoltage
  const hasLeftList = stack.top?.id !== openPageId
  // a customer who has gone on to another page must not be interrupted by the page where they choose a voltage
  const wouldInterrupt = mustChooseVoltage && hasLeftList
  if (!controller.product || wouldInterrupt) {
    showError('Falha ao adicionar produto no carrinho')
    return false
  }
  if (mustChooseVoltage) {
    openProduct(productId)
    showVoltageNotice()
    return false
  }
  return addToCart(controller, seenPrice)
}
