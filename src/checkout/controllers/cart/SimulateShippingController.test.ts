import { expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { hammer, line } from '#/checkout/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { SimulateShippingController } from './SimulateShippingController'

test('the page shows the freight of the newest search, whichever answer comes last, or that there is none', async () => {
  scope.userController = new UserController()
  localStorage.clear()
  scope.checkoutController = new CheckoutController()
  await scope.checkoutController.addProductToCart(line(hammer))
  const simulation = new SimulateShippingController()
  const search = (zipCode: string) => {
    simulation.setZipCode(zipCode)
    return simulation.saveZipCodeAndSimulateShipping()
  }
  const shown = () =>
    simulation.hasShippingForSearchedZipCode && scope.checkoutController.resumeOrderModel?.shippingData?.endereco

  const release = sandbox.hold('/carrinho/produto/checkout')
  const first = search('69010-060')
  await search('01310-100')
  await release()
  await first
  expect(shown()).toMatch('São Paulo')
  expect(simulation).toMatchObject({ isSimulating: false, isMsg: 'ex.: 12345-789' })

  await search('01310-999')
  expect([shown(), simulation.isMsg]).toEqual([false, 'Frete não calculado'])
  await search('01310-100')
  sandbox.drop('checkout.sandbox')
  await search('69010-060')
  expect([shown(), simulation.isMsg]).toEqual([false, 'Frete não calculado'])
})
