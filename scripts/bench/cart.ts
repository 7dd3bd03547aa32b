import { type Measurement, measureTap } from './tools'

export const cart: Measurement = async open => {
  const product = await open('/produto/1015')
  await product.getByRole('button', { name: 'Comprar' }).first().tap()
  const toCart = product.getByRole('button', { name: 'Ir para o carrinho' })
  await toCart.waitFor()
  // the cart's code comes while nothing else is to be done
  await product.waitForTimeout(2000)
  return { 'tap on the cart to its rows': await measureTap(product, toCart, '[data-page=CartPage] article') }
}
