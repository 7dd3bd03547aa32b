/*
 * Tests the controller against the sandbox's answers: first the search among loaded orders, then
 * the acceptance of the terms when data is missing, can't be loaded or has changed meanwhile. Each
 * test starts with a signed-in customer and a controller that has finished loading.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sandbox } from '#sandbox/index'
import { PrizeDrawController } from './PrizeDrawController'

let controller: PrizeDrawController

beforeEach(async () => {
  // The sign-in comes before the controller is created, because loading reads the user's
  // `isPrizeDrawAccepted` from `scope`.
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  controller = new PrizeDrawController(1001)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
})

test('a complete lucky number finds its order, also for the second time, and an empty field shows all orders again', () => {
  const { orderId, luckyNumbers } = controller.orders.at(-1)!
  const number = luckyNumbers.at(-1)!
  const getVisibleIds = () => controller.visibleOrders.map(order => order.orderId)

  // Five of six digits change only the text in the field, so the list stays complete.
  controller.setTextAndFindOrders(number.slice(0, 5))
  expect(getVisibleIds()).toHaveLength(controller.orders.length)
  // The second round would fail if clearing the field left the old number or the expanded position
  // behind.
  for (const _ of ['once', 'again']) {
    controller.setTextAndFindOrders(number)
    expect(getVisibleIds()).toContain(orderId)
    expect(controller.expandedPosition).toBe(0)
    controller.setTextAndFindOrders('')
    expect(getVisibleIds()).toHaveLength(controller.orders.length)
    expect(controller.expandedPosition).toBeUndefined()
  }
  controller.setTextAndFindOrders('999999')
  expect(getVisibleIds()).toEqual([])
})

test('a customer without lucky numbers and without saved consents can accept the terms', async () => {
  // With a true value here, loading would skip the saved consents, and their 404 would go
  // untested.
  scope.userController.user!.isPrizeDrawAccepted = false
  for (const path of ['/numeros-da-sorte', '/1001/privacidade']) sandbox.answer(path, 404)
  controller = new PrizeDrawController(1001)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(controller).toMatchObject({ value: [], failure: undefined, isTermAccepted: false })
  await controller.setTermDraw()
  expect(controller.isTermAccepted).toBe(true)
})

test('accepting the terms keeps the newest other consents, and changes nothing if they cannot be loaded', async () => {
  const { value: before } = await ClientRepository.getPrivacy(1001)
  sandbox.answer('/privacidade', 500)
  await controller.setTermDraw()
  expect(controller.isTermAccepted).toBe(false)
  sandbox.heal()
  expect((await ClientRepository.getPrivacy(1001)).value).toEqual(before)

  // Saved without the controller, after it has loaded. Accepting the terms must keep this newer
  // value.
  await ClientRepository.setPrivacy(1001, { sms: !before!.sms })
  sandbox.lose('PUT')
  await controller.setTermDraw()
  expect(controller.isTermAccepted).toBe(true)
  // Later keys win, so this expects the old consents with `sms` reversed and the terms accepted.
  expect((await ClientRepository.getPrivacy(1001)).value).toMatchObject({ ...before, sms: !before!.sms, termoSorteio: true })
})
