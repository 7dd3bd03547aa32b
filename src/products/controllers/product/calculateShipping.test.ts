/*
 * Checks the freight on a product page: what a postal code leads to, which code is passed on to
 * the cart, and when the service is asked again. A calculation ends in `freightDetail` or
 * `freightError` on the page, while the cart's postal code is kept in `scope.userController`.
 * Tests about overlapping requests hold one answer back, act in the meantime, and then release it,
 * so the order of these steps is what they test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { sandbox } from '#sandbox/index'
import { verifyVolts } from './addToCart'
import { calculateShipping, reloadPriceAndFreight } from './calculateShipping'
import { setQuantityAndLoadPrice } from './changeQuantity'
import { getCartQuantities, loadProductPage, resetAppAndCollectNotices } from './fixtures'

const hammer = 1015

// The results are read from the page and the cart here, so the collected notices are dropped.
beforeEach(() => void resetAppAndCollectNotices())

/**
 * Both hosts must be unreachable for the page to report a lost connection. If `freight.sandbox`
 * alone is dropped, the general error appears instead, as the table of errors below shows.
 */
function turnNetworkOff() {
  for (const host of ['freight.sandbox', 'generic.sandbox']) sandbox.drop(host)
}

/**
 * Waits for both steps, so that a test starts with no calculation still running.
 */
async function loadFreight(code: number, zipCode: string) {
  const page = await loadProductPage(code)
  await calculateShipping(page, zipCode)
  return page
}

test('the freight has the address and all ways of delivery; the cart gets the same postal code', async () => {
  const page = await loadFreight(hammer, '01310-100')
  expect(page.freightDetail).toMatchObject({
    address: 'Avenida Paulista - São Paulo/SP',
    zunousDeliveryOption: { time: 1 },
    establishmentsPickup: [{ name: 'Torvale Paulista' }, {}, {}],
  })
  expect(page.freightDetail!.freightValue).toBeGreaterThan(0)
  expect(page.freightDetail!.shippingMessage?.deliveryForecast).toBe('Chegará entre')
  // Stored without the hyphen: 01310-100 becomes 01310100.
  expect(scope.userController.zipCodeShippingSimulator).toBe('01310100')
})

// A clear "no delivery there" makes the code useless for the cart. A failing service or network
// says nothing about the address, so the code is kept.
test.each<[string, string, () => void, string]>([
  ['is forgotten if the store doesn’t deliver there', '01310-999', () => {}, ''],
  ['stays if the service fails', '01310-100', () => sandbox.answer('freight.sandbox', 500), '01310100'],
  ['stays if there is no network', '01310-100', turnNetworkOff, '01310100'],
])('the postal code for the cart %s', async (_, zipCode, fail, kept) => {
  const page = await loadProductPage(hammer)
  fail()
  await calculateShipping(page, zipCode)
  expect(scope.userController.zipCodeShippingSimulator).toBe(kept)
})

test('once the customer has chosen an address, only another postal code replaces it, not a new calculation', async () => {
  const page = await loadFreight(hammer, '01310-100')
  const { userController } = scope
  // Stands for the customer's choice of an address, after which the simulated postal code is
  // cleared.
  userController.setZipCodeShippingSimulator('')
  // A reload, a new quantity and the same code entered again must all leave the cleared value
  // alone. The freight for quantity 2 proves that a calculation has really taken place.
  await reloadPriceAndFreight(page)
  await setQuantityAndLoadPrice(page, 2)
  await calculateShipping(page, '01310-100')
  expect(page.freightDetail).toMatchObject({ quantity: 2 })
  expect(userController.zipCodeShippingSimulator).toBe('')
  await calculateShipping(page, '69010-060')
  expect(userController.zipCodeShippingSimulator).toBe('69010060')
})

// Product 1017 is free in one region. Outside it, the delivery costs money and
// `exceptionFreeShipping` is set, which is false in both free cases.
test.each([
  ['is free if that holds for the whole country', 1016, '69010-060', true, false],
  ['is free inside the free region', 1017, '80020-310', true, false],
  ['costs money outside the free region', 1017, '69010-060', false, true],
])('a delivery %s', async (_, code, zipCode, isFree, exceptionFreeShipping) => {
  const { freightDetail } = await loadFreight(code, zipCode)
  expect([freightDetail!.freightValue === 0, freightDetail!.exceptionFreeShipping]).toEqual([isFree, exceptionFreeShipping])
})

// Refusals name the postal code in the error: a 404, or a 200 whose `response` is false, whose own
// message isn't shown. Failures such as a 500, a dropped request or an answer without a price get
// the general text.
test.each([
  ['an unfinished postal code', '0131', () => undefined, 'Digite os 8 números do CEP'],
  ['a postal code without delivery', '01310-999', () => undefined, 'Não foi possível calcular o frete para este CEP'],
  [
    'a refusal without a message',
    '01310-100',
    () => sandbox.answer('freight.sandbox', 404),
    'Não foi possível calcular o frete para este CEP',
  ],
  [
    'a refusal with the status of a success',
    '01310-100',
    () => sandbox.answer('freight.sandbox', 200, { results: { response: false, message: 'CEP inválido' } }),
    'Não foi possível calcular o frete para este CEP',
  ],
  [
    'an answer without a price',
    '01310-100',
    () => sandbox.answer('freight.sandbox', 200, {}),
    'Não foi possível calcular o frete',
  ],
  ['no network', '01310-100', turnNetworkOff, 'Sem conexão com internet'],
  ['a service without an answer', '01310-100', () => sandbox.drop('freight.sandbox'), 'Não foi possível calcular o frete'],
  ['a failing service', '01310-100', () => sandbox.answer('freight.sandbox', 500), 'Não foi possível calcular o frete'],
])('%s replaces the old freight with an error; the product can still be bought', async (_, zipCode, fail, message) => {
  // Starts with the freight for another postal code, so that there is an old result to be cleared.
  const page = await loadFreight(hammer, '13010-111')
  expect(page.freightDetail).toBeDefined()
  fail()
  await calculateShipping(page, zipCode)
  expect(page).toMatchObject({ freightDetail: undefined, isCalculatingShipping: false })
  expect(page.freightError).toBe(message)
  // Neither the error nor the cleared freight may keep the page busy, or this call would return
  // without adding anything.
  await verifyVolts(page)
  expect(getCartQuantities()).toEqual([[hammer, 1]])
})

test('a customer can buy while the freight is still loading', async () => {
  const page = await loadProductPage(hammer)
  const release = sandbox.hold('freight.sandbox')
  // Not awaited, because its answer is held until after the purchase.
  const freight = calculateShipping(page, '01310-100')
  await verifyVolts(page)
  // The freight is still being calculated and the product is already in the cart, so
  // `isCalculatingShipping` must not count towards `isBusy`.
  expect([page.isCalculatingShipping, getCartQuantities()]).toEqual([true, [[hammer, 1]]])
  await release()
  await freight
  expect(page.freightDetail).toBeDefined()
})

test('the freight is requested again only after a change of the quantity, or after the cut-off time', async () => {
  // The spy counts the calls and still passes them on to the real function.
  const request = vi.spyOn(ProductRepository, 'calcFreightDetail')
  const page = await loadFreight(hammer, '01310-100')
  // The same postal code in both spellings, started together. They must count as one, so at most
  // one request may result.
  const calculateTwice = () => Promise.all([calculateShipping(page, '01310100'), calculateShipping(page, '01310-100')])
  await calculateTwice()
  // That one request comes from `loadFreight`; the two repeated calculations have added none.
  expect(request).toHaveBeenCalledTimes(1)
  await setQuantityAndLoadPrice(page, 2)
  await calculateTwice()
  // The new quantity makes the earlier freight outdated, which costs exactly one more request,
  // although two calculations were started.
  expect(request).toHaveBeenCalledTimes(2)
  // The reload asks again even though neither the postal code nor the quantity has changed.
  await reloadPriceAndFreight(page)
  expect(request).toHaveBeenCalledTimes(3)
  expect(page).toMatchObject({ quantity: 2, freightDetail: { quantity: 2 } })
})

test('if a customer enters two postal codes quickly, the freight for the second one is shown', async () => {
  const page = await loadProductPage(hammer)
  const release = sandbox.hold('freight.sandbox')
  const first = calculateShipping(page, '01310-100')
  // Finishes while the first answer is still held, so the older answer arrives last and must not
  // replace the newer one.
  await calculateShipping(page, '69010-060')
  await release()
  await first
  expect(page).toMatchObject({ freightDetail: { address: 'Avenida Eduardo Ribeiro - Manaus/AM' }, isCalculatingShipping: false })
})

test('at the cut-off time, the freight is loaded again, even if an earlier request for it fails meanwhile', async () => {
  const page = await loadFreight(hammer, '13010-111')
  // Applies to one call: the request started on the next line gets the failure, and the reload
  // afterwards reaches the real function.
  vi.spyOn(ProductRepository, 'calcFreightDetail').mockResolvedValueOnce({ failure: { reason: 'failing' } })
  const earlierRequest = calculateShipping(page, '01310-100')
  // Holds the reload at the product's price, so that the earlier freight request fails before the
  // reload asks for the freight.
  const release = sandbox.hold(`/produto/${hammer}`)
  const reloading = reloadPriceAndFreight(page)
  await earlierRequest
  await release()
  await reloading
  // The address belongs to 01310-100, the code entered last, although its own request has failed.
  // The failure must neither stop the reload nor bring back 13010-111.
  expect(page).toMatchObject({ freightDetail: { address: 'Avenida Paulista - São Paulo/SP' }, isCalculatingShipping: false })
})

test('a postal code that is entered at the cut-off time isn’t replaced by the earlier one, even without delivery there', async () => {
  const page = await loadFreight(hammer, '13010-111')
  const release = sandbox.hold(`/produto/${hammer}`)
  const reloading = reloadPriceAndFreight(page)
  // Entered while the reload is waiting for the price. It ends in an error, so there is no new
  // freight that could show the reload which code is current.
  await calculateShipping(page, '01310-999')
  await release()
  await reloading
  // If the reload went on with 13010-111, its freight would replace this error.
  expect(page).toMatchObject({ freightDetail: undefined, freightError: 'Não foi possível calcular o frete para este CEP' })
})
