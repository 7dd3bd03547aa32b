import { signIn } from '../../journeys/shop'
import { fromTapTo, type Measurement } from './tools'

export const review: Measurement = async open => {
  const account = await open('/minha-conta')
  await account.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(account, 'ana@torvale.sandbox')
  await account.getByText('Meus Dados').waitFor()
  await account.close()

  const product = await open('/produto/1015')
  await product.getByRole('button', { name: 'Comprar' }).first().tap()
  await product.getByRole('button', { name: 'Ir para o carrinho' }).tap()
  for (const page of ['CartPage', 'OrderSelectDeliveryPage'])
    await product.locator(`[data-page=${page}]`).getByRole('button', { name: 'Continuar a compra' }).tap()
  const pix = product.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  // the review's code comes while nothing else is to be done
  await product.waitForTimeout(2000)
  return { 'tap on "Pix" to the review': await fromTapTo(product, pix, '[data-page=OrderSummaryPage] main section') }
}
