import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { sandbox } from '#sandbox/index'
import { verifyVolts } from './addToCart'
import { calculateShipping, refreshAfterCutOff } from './calculateShipping'
import { changeQuantity } from './changeQuantity'
import { getCartQuantities, loadProductPage, startVisit } from './fixtures'

const hammer = 1015

beforeEach(() => void startVisit())

function noNetwork() {
  for (const place of ['freight.sandbox', 'generic.sandbox']) sandbox.drop(place)
}

async function simulate(code: number, zipCode: string) {
  const page = await loadProductPage(code)
  await calculateShipping(page, zipCode)
  return page
}

test('a freight says how the product gets there, and the cart remembers where', async () => {
  const page = await simulate(hammer, '01310-100')
  expect(page.freightDetail).toMatchObject({
    address: 'Avenida Paulista - São Paulo/SP',
    zunousDeliveryOption: { time: 1 },
    establishmentsPickup: [{ name: 'Torvale Paulista' }, {}, {}],
  })
  expect(page.freightDetail!.freightValue).toBeGreaterThan(0)
  expect(page.freightDetail!.shippingMessage?.deliveryForecast).toBe('Chegará entre')
  expect(scope.userController.zipCodeShippingSimulator).toBe('01310100')
})

test.each([
  ['free in the whole country', 1016, '69010-060', true, false],
  ['free in the region', 1017, '80020-310', true, false],
  ['outside that region', 1017, '69010-060', false, true],
])('a delivery %s', async (_, code, zipCode, isFree, exceptionFreeShipping) => {
  const { freightDetail } = await simulate(code, zipCode)
  expect([freightDetail!.freightValue === 0, freightDetail!.exceptionFreeShipping]).toEqual([isFree, exceptionFreeShipping])
})

test.each([
  ['an unfinished postal code', '0131', () => undefined, 'Digite os 8 números do CEP'],
  ['a postal code that nobody has', '01310-999', () => undefined, 'Não foi possível calcular o frete para este CEP'],
  [
    '"no" without words',
    '01310-100',
    () => sandbox.answer('freight.sandbox', 404),
    'Não foi possível calcular o frete para este CEP',
  ],
  [
    'an answer without a price',
    '01310-100',
    () => sandbox.answer('freight.sandbox', 200, {}),
    'Não foi possível calcular o frete',
  ],
  ['no connection', '01310-100', noNetwork, 'Sem conexão com internet'],
  ['a silent service', '01310-100', () => sandbox.drop('freight.sandbox'), 'Não foi possível calcular o frete'],
  ['a failing service', '01310-100', () => sandbox.answer('freight.sandbox', 500), 'Não foi possível calcular o frete'],
])('%s takes the old result away and says why; the product can still be bought', async (_, zipCode, fail, message) => {
  const page = await simulate(hammer, '13010-111')
  expect(page.freightDetail).toBeDefined()
  fail()
  await calculateShipping(page, zipCode)
  expect(page).toMatchObject({ freightDetail: undefined, isCalculatingShipping: false })
  expect(page.freightError).toBe(message)
  await verifyVolts(page)
  expect(getCartQuantities()).toEqual([[hammer, 1]])
})

test('who buys while the freight is on its way need not wait for it', async () => {
  const page = await loadProductPage(hammer)
  const release = sandbox.hold('freight.sandbox')
  const freight = calculateShipping(page, '01310-100')
  await verifyVolts(page)
  expect([page.isCalculatingShipping, getCartQuantities()]).toEqual([true, [[hammer, 1]]])
  await release()
  await freight
  expect(page.freightDetail).toBeDefined()
})

test('the same question is asked once, until the quantity or the hour has changed', async () => {
  const ask = vi.spyOn(ProductRepository, 'calcFreightDetail')
  const page = await simulate(hammer, '01310-100')
  await Promise.all([calculateShipping(page), calculateShipping(page)])
  expect(ask).toHaveBeenCalledTimes(1)
  await changeQuantity(page, 2)
  await Promise.all([calculateShipping(page), calculateShipping(page)])
  expect(ask).toHaveBeenCalledTimes(2)
  await refreshAfterCutOff(page)
  expect(ask).toHaveBeenCalledTimes(3)
  expect(page).toMatchObject({ quantity: 2, freightDetail: { quantity: 2 } })
})

test('of two postal codes the one typed last is answered', async () => {
  const page = await loadProductPage(hammer)
  const release = sandbox.hold('freight.sandbox')
  const first = calculateShipping(page, '01310-100')
  await calculateShipping(page, '69010-060')
  await release()
  await first
  expect(page).toMatchObject({ freightDetail: { address: 'Avenida Eduardo Ribeiro - Manaus/AM' }, isCalculatingShipping: false })
})
