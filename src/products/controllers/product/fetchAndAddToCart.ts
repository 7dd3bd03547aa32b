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
  if (!product) return showFailure()
  const mustChooseVoltage = !!selectedVoltage // undefined unless the product is sold in several voltages
  if (!mustChooseVoltage) return addToCart(controller, seenPrice)
  const hasLeftList = stack.top?.id !== pageIdAtTap // then the product's page must not open
  if (hasLeftList) return showFailure()
  openProduct(productId) // the customer chooses the voltage there
  showVoltageNotice()
  return false
}

function showFailure() {
  showError('Falha ao adicionar produto no carrinho')
  return false
}
