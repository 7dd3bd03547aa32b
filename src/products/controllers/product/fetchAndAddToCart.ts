import { OurSnackbar } from '#/core/OurSnackbar'
import { openProduct, showVoltageNotice } from '#/products/controllers/openProduct'
import { stack } from '#/routes/stack'
import { addToCart } from './addToCart'
import { fetchProduct } from './fetchProduct'
import { ProductDetailController } from './ProductDetailController'

/** One unit straight from a card of a list. True when it is in the cart: then the card says so, of all else the customer knows. */
export async function fetchAndAddToCart(productId: number, seenPrice: number) {
  const openPage = stack.top?.id
  const page = new ProductDetailController({ productId }, true)
  await fetchProduct(page)
  const hasGoneOn = stack.top?.id !== openPage
  // the choice of a voltage calls nobody back
  if (!page.product || (page.selectedVoltage && hasGoneOn)) {
    OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
    return false
  }
  if (page.selectedVoltage) {
    openProduct(productId)
    showVoltageNotice()
    return false
  }
  return addToCart(page, seenPrice)
}
