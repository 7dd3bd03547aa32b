/*
 * Searches for postal codes while the sandbox delays, drops or replaces answers. The tests check
 * two results of a search: the freight and hint that the page shows, and the postal code that the
 * user controller keeps for later. Each test starts with one product in the cart and a new
 * controller.
 */
import { beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { hammer, line } from '#/checkout/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { SimulateShippingController } from './SimulateShippingController'

let simulation: SimulateShippingController

beforeEach(async () => {
  scope.userController = new UserController()
  localStorage.clear()
  scope.checkoutController = new CheckoutController()
  await scope.checkoutController.addProductToCart(line(hammer))
  // Created last, because its constructor reads the postal code and the user from `scope`, and may
  // start a search at once.
  simulation = new SimulateShippingController()
})

function search(zipCode: string) {
  simulation.setZipCode(zipCode)
  return simulation.saveZipCodeAndSimulateShipping()
}

const resume = '/carrinho/produto/checkout'

test('the page shows the freight of the newest search, whichever answer comes last, or that there is none', async () => {
  // Gives the address of the freight, or false if the freight belongs to another postal code than
  // the one searched last.
  const shown = () =>
    simulation.hasShippingForSearchedZipCode && scope.checkoutController.resumeOrderModel?.shippingData?.endereco

  const release = sandbox.hold(resume)
  const first = search('69010-060')
  await search('01310-100')
  await release()
  // Without this wait, the checks could run before the late answer has had its chance to overwrite
  // the newer one.
  await first
  expect(shown()).toMatch('São Paulo')
  expect(simulation).toMatchObject({ isSimulating: false, isMsg: 'ex.: 12345-789' })

  await search('01310-999')
  expect([shown(), simulation.isMsg]).toEqual([false, 'Frete não calculado'])
  // Loads a freight again, so that the failing search below has an earlier one that it must not
  // show.
  await search('01310-100')
  sandbox.drop('checkout.sandbox')
  await search('69010-060')
  expect([shown(), simulation.isMsg]).toEqual([false, 'Frete não calculado'])
})

test('if the freight for the same postal code can’t be loaded again, it stays, without an error above it', async () => {
  await search('01310-100')
  sandbox.drop(resume)
  await search('01310-100')
  // The failed request leaves the first freight in place. It still matches the searched postal
  // code, so the usual hint appears.
  expect(simulation).toMatchObject({ hasShippingForSearchedZipCode: true, isMsg: 'ex.: 12345-789' })
})

// The columns are the title, the postal code typed, the failure and what is kept. A complete code
// is stored before the search, as 01310100 for 01310-100, so it's the answer that makes it
// forgotten. But 0131 has only four digits, so it isn't stored even before the request.
test.each<[string, string, () => void, string]>([
  ['is kept for the next steps', '01310-100', () => {}, '01310100'],
  ['is kept if the service fails', '01310-100', () => sandbox.answer(resume, 500), '01310100'],
  ['is kept if there is no connection', '01310-100', () => sandbox.drop(''), '01310100'],
  ['is forgotten if nobody delivers there', '01310-999', () => {}, ''],
  ['is forgotten if the service refuses it', '01310-100', () => sandbox.answer(resume, 400, { message: 'CEP inválido' }), ''],
  ['is forgotten if the service doesn’t find it', '01310-100', () => sandbox.answer('screen=ship', 404, { message: 'CEP' }), ''],
  ['is forgotten if the service gives no reason', '01310-100', () => sandbox.answer(resume, 400, {}), ''],
  [
    'is forgotten if the refusal has the status of a success',
    '01310-100',
    () => sandbox.answer(resume, 200, { results: { response: false, message: 'CEP inválido' } }),
    '',
  ],
  ['is forgotten if it is incomplete, even if there is no connection', '0131', () => sandbox.drop(''), ''],
])('a postal code %s', async (_, zipCode, fail, kept) => {
  // Set only now, so that filling the cart in `beforeEach` has succeeded and just the search meets
  // the failure.
  fail()
  await search(zipCode)
  expect(scope.userController.zipCodeShippingSimulator).toBe(kept)
})
