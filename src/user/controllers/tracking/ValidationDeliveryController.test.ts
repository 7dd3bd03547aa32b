/*
 * Checks where the customer ends up after an order's deliveries have loaded, depending on their
 * number, on a failure and on which page is open by then. Each test starts with
 * `ValidationDeliveryPage` above `HomePage` on the app's route stack, and the sandbox plays the
 * service.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { push, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { ValidationDeliveryController } from './ValidationDeliveryController'

const order = { customer: 1001, clientCode: '1001', orderCode: '55', orderDate: '10/05/2024' }

beforeEach(() => {
  void replaceAll('HomePage')
  void push('ValidationDeliveryPage', order)
})

async function loadDeliveries(results: unknown, status = 200) {
  // Must come before the constructor, which starts the request by itself.
  sandbox.answer('/entregas', status, { results })
  const controller = new ValidationDeliveryController(stack.top!.id, order)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test.each([
  ['no delivery', [], undefined],
  ['one delivery', [{ idEntrega: 51, itens: [{}] }], '51'],
])('with %s the help replaces the page at once', async (_, results, idDelivery) => {
  await loadDeliveries(results)
  expect(stack.entries.map(({ name }) => name)).toEqual(['HomePage', 'NeedHelpPage'])
  // The delivery's numeric id 51 arrives as the text "51". Without a delivery, `idDelivery` is
  // undefined.
  expect(stack.top!.params).toEqual({ customer: 1001, clientId: '1001', orderId: '55', orderDate: '10/05/2024', idDelivery })
})

test('the customer chooses from several deliveries, also from those without products', async () => {
  // Delivery 52 has no `itens`, so it gets an empty list and still counts as a choice.
  const { value: deliveries } = await loadDeliveries([{ idEntrega: 51, itens: [{}, {}] }, { idEntrega: 52 }])
  expect(deliveries!.map(({ id, items }) => [id, items.length])).toEqual([
    ['51', 2],
    ['52', 0],
  ])
  expect(stack.top!.name).toBe('ValidationDeliveryPage')
})

test('a failure doesn’t count as “no delivery”, and the customer can retry', async () => {
  const controller = await loadDeliveries([], 500)
  expect(controller.failure).toBeDefined()
  expect(stack.top!.name).toBe('ValidationDeliveryPage')
  sandbox.heal()
  sandbox.answer('/entregas', 200, { results: [] })
  // The page is still on top, so this second load may replace it.
  await controller.load()
  expect(stack.top!.name).toBe('NeedHelpPage')
})

test('a late answer opens nothing if the customer has opened another page', async () => {
  const controller = new ValidationDeliveryController(stack.top!.id, order)
  // Runs before the answer can be handled, so the controller finds another page's id on top and
  // doesn't call `replace`.
  void push('StoresPage')
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(stack.top!.name).toBe('StoresPage')
})
