/*
 * Measures how fast the cart shows its products, after a product was added on its own page.
 */
import { type Measurement, measureTap, waitForPreloading } from './tools'

export const cart: Measurement = async open => {
  const product = await open('/produto/1015')
  await product.getByRole('button', { name: 'Comprar' }).first().tap()
  const toCart = product.getByRole('button', { name: 'Ir para o carrinho' })
  await toCart.waitFor()
  // Preloading comes after the product is added, so its work doesn't count in the measured time.
  await waitForPreloading(product)
  return { 'from a tap on the cart to its products': await measureTap(product, toCart, '[data-page=CartPage] article') }
}
