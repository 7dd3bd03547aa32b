import { signIn } from '../../journeys/shop'
import { fromTapTo, type Measurement } from './tools'

export const delivery: Measurement = async open => {
  const account = await open('/minha-conta')
  await account.getByRole('button', { name: 'Entrar ou criar conta' }).tap()
  await signIn(account, 'ana@torvale.sandbox')
  await account.getByText('Meus Dados').waitFor()
  await account.close()

  const product = await open('/produto/1015')
  await product.getByRole('button', { name: 'Comprar' }).first().tap()
  await product.getByRole('button', { name: 'Ir para o carrinho' }).tap()
  const toDelivery = product.locator('[data-page=CartPage]').getByRole('button', { name: 'Continuar a compra' })
  await toDelivery.waitFor()
  // the step's code comes while nothing else is to be done
  await product.waitForTimeout(2000)
  return {
    'tap on "Continuar a compra" to the delivery options': await fromTapTo(
      product,
      toDelivery,
      '[data-page=OrderSelectDeliveryPage] input[name=delivery]',
    ),
  }
}
